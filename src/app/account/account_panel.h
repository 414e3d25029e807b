#pragma once

#include "engine/object.h"

namespace app {

// The player's icon as a button. It leads to the name, to the move to another device where the server allows it, and to
// the end of the account.
void AddAccountButton(engine::Object& row);

}  // namespace app
