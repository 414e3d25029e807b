#pragma once

#include "ui/shell.h"

namespace app {

// Lets the player choose the name that rankings and online tables show. Features open it through ui::Shell.
void OpenInputDialog(engine::Actor& by, ui::NameRequest request = {});

}  // namespace app
