#pragma once

#include "engine/object.h"

namespace app {

// The player's icon as a button. It leads to his name, to the move to another device where the server allows it, and to
// the end of his account.
void AddAccountButton(engine::Object& row);

}  // namespace app
