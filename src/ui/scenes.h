#pragma once

#include "data/scene_name.h"
#include "engine/object.h"

namespace ui {

using data::SceneName;

// Fades over to a scene. Takes the place of a change that runs.
void GoTo(const engine::Actor& from, SceneName scene);
SceneName CurrentScene(const engine::Actor& actor);

}  // namespace ui
