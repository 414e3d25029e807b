#include "app/scenes.h"

#include "cpu/ai_player.h"
#include "engine/scene_change.h"
#include "engine/stage.h"
#include "table/view/current_match.h"

namespace app {

void AddScenes(engine::Stage& stage) {
    stage.AddScene("Title", BuildTitle);
    stage.AddScene("Game", BuildGame);
    stage.Shared<table::CurrentMatch>().computer = cpu::MakeAIPlayer;
    stage.Shared<engine::SceneChange>().speed = 4;
    stage.Load("Title");
}

}  // namespace app
