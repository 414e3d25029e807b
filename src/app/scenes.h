#pragma once

#include "ui/scenes.h"

namespace engine {
class Object;
class Stage;
}  // namespace engine

namespace app {

using ui::SceneName;

void BuildTitle(engine::Object& scene);
void BuildGame(engine::Object& scene);

// Makes all scenes known and opens the first one.
void AddScenes(engine::Stage& stage);

}  // namespace app
