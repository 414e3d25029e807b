#include "app/scenes.h"

#include "engine/scene_change.h"
#include "engine/stage.h"

namespace app {

void AddScenes(engine::Stage& stage) {
    stage.AddScene("Title", BuildTitle);
    stage.AddScene("Game", BuildGame);
    stage.Shared<engine::SceneChange>().speed = 4;
    stage.Load("Title");
}

}  // namespace app
