#pragma once

#include "engine/object.h"

namespace app {

// Asks before the game ends. The server may add a link: one of those that it has sent, by chance.
void OpenExitDialog(engine::Actor& by);

}  // namespace app
