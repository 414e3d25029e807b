#pragma once

#include "engine/object.h"

namespace app {

// The player's icon as a button; it opens the panel.
void AddAccountButton(engine::Object& row);

// His name, the move to another device where the server allows it, and the end of his account.
void OpenAccountPanel(engine::Actor& by);

}  // namespace app
