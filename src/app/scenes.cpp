#include "app/scenes.h"

#include "app/account/account_remove.h"
#include "app/account/name_dialog.h"
#include "app/screen_shot.h"
#include "app/setting_screen.h"
#include "app/start_up.h"
#include "app/store_warning.h"
#include "app/title/default_setting.h"
#include "cpu/ai_player.h"
#include "debug/plug.h"
#include "economy/plug.h"
#include "engine/scene_change.h"
#include "engine/stage.h"
#include "guide/plug.h"
#include "net/configuration.h"
#include "net/general.h"
#include "online/plug.h"
#include "records/plug.h"
#include "replays/plug.h"
#include "services/plug.h"
#include "table/view/current_match.h"
#include "ui/main_manager.h"

namespace app {
namespace {

void LetServerTuneComputers(engine::Stage& stage) {
    auto& current = stage.Shared<table::CurrentMatch>();
    stage.Shared<net::General>().OnLoaded(current, [&current](const net::GeneralSettings& settings) {
        if (!settings.computer) return;
        table::AIParameterTable& levels = current.Services().aIParameterTable;
        levels.UseExMode = settings.computer->UseExMode;
        levels.AIUsuallyChenged = settings.computer->AIUsuallyChenged;
        levels.SetAIDahaiValue(settings.computer->dahaiValues);
    });
}

void Debug_Open(engine::Actor& title) {
    ui::SaveDataOf(title).defaultSettingActive = true;
    OpenDefaultSetting(title);
}

}  // namespace

void AddScenes(engine::Stage& stage) {
    stage.AddScene(SceneName::ATT, BuildATT);
    stage.AddScene(SceneName::Main, BuildMain);
    stage.AddScene(SceneName::AccountRemove, BuildAccountRemove);
    stage.AddScene(SceneName::Title, BuildTitle);
    stage.AddScene(SceneName::Game, BuildGame);
    stage.AddScene(SceneName::Setting, BuildSetting);
    stage.Shared<ui::Shell>().openNameDialog = [&stage](ui::NameRequest request) {
        OpenInputDialog(stage.Scene(), std::move(request));
    };
    stage.Shared<ScreenShotManager>();
    stage.Shared<table::CurrentMatch>().computer = cpu::MakeAIPlayer;
    LetServerTuneComputers(stage);
    records::Plug(stage);
    replays::Plug(stage);
    guide::Plug(stage);
    services::Plug(stage);
    online::Plug(stage);
    economy::Plug(stage);
    if (stage.Shared<net::Configuration>().developer) debug::Plug(stage, Debug_Open);
    stage.Shared<StoreWarning>();
    stage.Shared<engine::SceneChange>().speed = 4;
    stage.Load(SceneName::ATT);
}

}  // namespace app
