#include "app/start_up.h"

#include "app/account/account_remove.h"
#include "app/account/backup.h"
#include "app/account/user.h"
#include "app/version_actions.h"
#include "engine/scene_change.h"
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
        if (isBackground) backup.RecordSaveServer();
    });
    stage.quitting.Subscribe(backup, [&] { backup.RecordSaveServer([delay = stage.DelayQuit()](bool) {}); });
}

void TakeAccount(MainManager& main, const wire::UserJson& reply) {
    Stage& stage = main.GetStage();
    const ui::Account account{
        .generateId = reply.user->generateId,
        .insertDatetime = data::ReadDateTime(reply.user->insertDateTime_s).value_or(data::UnsetDateTime),
        .registered = main.isRegister};
    auto& shell = stage.Shared<ui::Shell>();

    if (reply.user->account_status > NotRequested) stage.Shared<SceneChange>().FadeIn(SceneName::AccountRemove);
    main.initialActivation =
        account.registered ? MainManager::Activation::Registered : MainManager::Activation::LoggedIn;
    if (account.insertDatetime != data::UnsetDateTime) {
        main.Store().diary.SaveStartDate(data::GameMode::None, account.insertDatetime);
        main.Store().diary.SavePlayDayCount(account.insertDatetime);
    }
    if (const auto now = data::ReadDateTime(reply.serverDateTime)) main.SetServerTime(*now);
    shell.accountArrived.Send(account);
}

void UserRegisterOrLogin(MainManager& main) {
    const auto take = [&main](const std::optional<wire::UserJson>& reply) {
        if (reply && reply->user) TakeAccount(main, *reply);
    };
    if (!User::Id(main).value.empty()) return User::NewLogin(main, take);
    // Saved data that could not be opened may well hold an id, and a new one could not be kept.
    if (main.Store().preferences.GetTrouble() == Preferences::Trouble::CannotSave) return;
    main.isRegister = true;
    User::Register(main, take);
}

void StartUp(Stage& stage) {
    auto& main = stage.Shared<MainManager>();
    auto& shell = stage.Shared<ui::Shell>();
    RunVersionActions(main.Store().saveData);
    BackUpWhenLeft(stage);
    shell.starting.Send();
    if (main.Store().saveData.accountDeleteRequest >= DeleteRequested) return stage.Load(SceneName::AccountRemove);
    UserRegisterOrLogin(main);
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
