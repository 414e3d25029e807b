#pragma once

#include "engine/routine.h"

namespace engine {
class Actor;
}

namespace ui {

// Waits until nothing covers the scene and the player has touched nothing for a moment. For whatever opens by itself
// at a time at which nobody expects it.
engine::Task<> Calm(const engine::Actor& by);

}  // namespace ui
