#pragma once

namespace engine {
class Object;
class Stage;
}  // namespace engine

namespace app {

void BuildTitle(engine::Object& scene);
void BuildGame(engine::Object& scene);

// Makes all scenes known by their names and opens the first one.
void AddScenes(engine::Stage& stage);

}  // namespace app
