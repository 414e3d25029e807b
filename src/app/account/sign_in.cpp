#include "app/account/sign_in.h"

#include "app/account/account_remove.h"
#include "app/account/user.h"
#include "engine/scene_change.h"
#include "net/general.h"
#include "net/player.h"
#include "ui/dialog.h"
#include "ui/load_effect.h"
#include "ui/main_manager.h"
#include "ui/scenes.h"
#include "ui/shell.h"

namespace app {

using namespace engine;
using ui::MainManager;
using ui::SceneName;

void SignIn::OnCreated() {
    GetStage().Shared<net::General>().OnLoaded(*this, [this](const net::GeneralSettings& settings) {
        if (settings.Error.empty() && !net::HasPlayerId(*this)) UserRegisterOrLogin();
    });
    GetStage().Shared<net::Client>().failed.Subscribe(*this, [this](std::string_view path, std::string_view problem) {
        if (problem != wire::UnknownPlayer) return;
        if (path == api::User::NewLogin.path)
            Start(OfferNewAccount());
        else if (!net::HasPlayerId(*this))
            UserRegisterOrLogin();  // the server is there by now
    });
}

void SignIn::UserRegisterOrLogin() {
    if (net::HasPlayerId(*this)) return User::NewLogin(*this, [this](const auto& reply) { Take(reply); });
    const Preferences::Past past = GetStage().preferences->GetPast();
    const bool mayHoldAnId = past == Preferences::Past::Unread || past == Preferences::Past::Readable;
    if (!registering && !mayHoldAnId) Register();
}

void SignIn::Register(std::function<void(bool)> result) {
    registering = GetStage().Shared<MainManager>().isRegister = true;
    User::Register(*this, [this, result = std::move(result)](const auto& reply) {
        registering = false;
        const bool taken = Take(reply);
        if (result) result(taken);
    });
}

bool SignIn::Take(const std::optional<wire::UserJson>& reply) {
    if (!reply || !reply->user) return false;
    Stage& stage = GetStage();
    auto& main = stage.Shared<MainManager>();
    const ui::Account account{
        .generateId = reply->user->generateId,
        .insertDatetime = data::ReadDateTime(reply->user->insertDateTime_s).value_or(data::UnsetDateTime),
        .registered = main.isRegister};

    if (reply->user->account_status > NotRequested) stage.Shared<SceneChange>().FadeIn(SceneName::AccountRemove);
    main.initialActivation =
        account.registered ? MainManager::Activation::Registered : MainManager::Activation::LoggedIn;
    if (account.insertDatetime != data::UnsetDateTime) {
        main.Store().diary.SaveStartDate(data::GameMode::None, account.insertDatetime);
        main.Store().diary.SavePlayDayCount(account.insertDatetime);
    }
    if (const auto now = data::ReadDateTime(reply->serverDateTime)) main.SetServerTime(*now);
    stage.Shared<ui::Shell>().accountArrived.Send(account);
    return true;
}

Routine SignIn::OfferNewAccount() {
    co_await Until([this] {
        return ui::CurrentScene(*this) == SceneName::Title && !GetStage().Shared<SceneChange>().IsRunning();
    });
    co_await Called([this](auto agreed) {
        ui::Confirm(*this, "アカウントが見つかりません",
                    "このサーバーにはあなたの登録がないため、\nオンライン対局や月例会は使えません。\n\n"
                    "登録し直しても、戦績・日記・設定は残ります。\nコインや段位は初めからになり、\n"
                    "元のアカウントには戻れません。",
                    "登録し直す", agreed);
    });
    const ui::Loading loading(*this);
    if (co_await Called<bool>([this](auto done) { Register(done); }))
        ui::GoTo(*this, SceneName::Title);
    else
        ui::TempDialog::Open(*this, "", ui::ConnectionFailed);
}

}  // namespace app
