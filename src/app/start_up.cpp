#include "app/start_up.h"

#include "app/account/account_remove.h"
#include "app/account/backup.h"
#include "app/account/sign_in.h"
#include "app/version_actions.h"
#include "engine/scene_change.h"
#include "engine/stage.h"
#include "net/account.h"
#include "ui/main_manager.h"
#include "ui/scenes.h"
#include "ui/shell.h"

namespace app {
namespace {

using namespace engine;
using ui::MainManager;
using ui::SceneName;

void BackUpWhenLeft(Stage& stage) {
    auto& backup = stage.Shared<DeviceChengeController>();
    stage.inBackground.Subscribe(backup, [&backup](bool isBackground) {
        if (!isBackground) return;
        backup.RecordSaveServer([&backup](bool accepted) {
            if (!accepted) backup.GetUserRestore();
        });
    });
    stage.quitting.Subscribe(backup, [&] { backup.RecordSaveServer([delay = stage.DelayQuit()](bool) {}); });
}

void StartUp(Stage& stage) {
    auto& main = stage.Shared<MainManager>();
    auto& shell = stage.Shared<ui::Shell>();
    RunVersionActions(main.Store().saveData);
    BackUpWhenLeft(stage);
    shell.starting.Send();
    if (main.Store().saveData.accountDeleteRequest >= DeleteRequested) return stage.Load(SceneName::AccountRemove);
    stage.Shared<SignIn>();
    stage.Shared<net::Account>().question.Ask();
    shell.started.Send();
    stage.Shared<DeviceChengeController>().GetUserRestore();
    stage.Shared<SceneChange>().FadeIn(SceneName::Title);
}

}  // namespace

void BuildATT(Object& scene) { scene.GetStage().Load(SceneName::Main); }

void BuildMain(Object& scene) { StartUp(scene.GetStage()); }

ConsentTexts ConsentTextsIn(std::string_view language) {
    if (language == "Japanese")
        return {"快適なゲームプレイのために",
                "トラッキング（追跡）を許可すると、\nあなたに最適化された広告を提供します。\n\n"
                "個人を特定できるような情報は取得されず、\nあなたのゲーム体験向上のために役立てられます。\n"
                "許可しなくても、ゲームプレイに\n支障はありません。",
                "次へ"};
    return {"Help us keep ads relevant to you",
            "We would like to provide you with personalized ads for your best gaming experience.\n\n"
            "Interaction with other application will be tracked for our self-improvement and ad customization.\n"
            "This app will not be effected in any way whether the function is allowed or not.",
            "Continue"};
}

}  // namespace app
