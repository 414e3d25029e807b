#pragma once

#include "engine/object.h"

namespace app {

// Asks a new player three questions, whose answers become the settings and their defaults. False where the server or
// the platform has no use for them.
bool OpenDefaultSetting(engine::Actor& by);

}  // namespace app
