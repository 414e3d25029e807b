#include "app/scenes.h"

#include "app/setting_screen.h"
#include "app/version_actions.h"
#include "cpu/ai_player.h"
#include "engine/scene_change.h"
#include "engine/stage.h"
#include "table/view/current_match.h"
#include "ui/main_manager.h"

namespace app {

void AddScenes(engine::Stage& stage) {
    stage.AddScene("Title", BuildTitle);
    stage.AddScene("Game", BuildGame);
    stage.AddScene("Setting", BuildSetting);
    RunVersionActions(stage.Shared<ui::MainManager>().Store().saveData);
    stage.Shared<table::CurrentMatch>().computer = cpu::MakeAIPlayer;
    stage.Shared<engine::SceneChange>().speed = 4;
    stage.Load("Title");
}

}  // namespace app
