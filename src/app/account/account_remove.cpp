#include "app/account/account_remove.h"

#include "app/account/user.h"
#include "engine/scene_change.h"
#include "ui/back_ground.h"
#include "ui/dialog.h"
#include "ui/load_effect.h"
#include "ui/main_manager.h"
#include "ui/scenes.h"

namespace app {
namespace {

using namespace engine;
namespace theme = ui::theme;

constexpr const char* DeleteRequestString =
    "アカウント削除申請中です。\nアカウント削除対応まで\n今しばらくお待ち下さい。";
constexpr const char* DeleteRequestComplete = "削除対応完了しました。\nアプリをアンインストールして下さい。";
constexpr const char* stillMember =
    "会員の定期購読がご解約されていません\nご解約いただいてからアカウント削除の申請をお願いします。";

Routine UpdateUserDeleteRequest(Actor& by) {
    Stage& stage = by.GetStage();
    const ui::Loading loading(by);
    const auto reply = co_await net::Ask(stage, api::User::UpdateUserDeleteRequest, {User::Id(by)});
    if (!reply || reply->errorCode != 0) {
        ui::TempDialog::Open(by, "", reply && reply->errorCode == 1 ? stillMember : "通信に失敗しました");
        co_return;
    }
    data::SaveData& saved = ui::SaveDataOf(by);
    saved.accountDeleteRequest = DeleteRequested;
    saved.accountRemoveRequestGenerateId = saved.generateId.Get();
    ui::TempDialog::Open(by, "", "アカウントの削除を申請しました。",
                         [&stage] { stage.Shared<SceneChange>().FadeIn(ui::SceneName::AccountRemove); });
}

class AccountRemoveManager : public Component {
public:
    explicit AccountRemoveManager(Text& shown) : stateText(shown) {}

protected:
    void OnCreated() override {
        data::SaveData& saved = ui::SaveDataOf(*this);
        saved.friendPasswordSave = "";
        Start(Check(saved));
    }

private:
    Routine Check(data::SaveData& saved) {
        if (saved.accountDeleteRequest != DeleteCompleted) {
            stateText.text = DeleteRequestString;
            const auto reply = co_await ui::WhileLoading<std::optional<wire::UserJson>>(
                *this, [&](auto done) { User::NewLogin(*this, done, saved.accountRemoveRequestGenerateId); });
            if (!reply || !reply->user || reply->user->account_status != DeleteCompleted) co_return;
            saved.accountDeleteRequest = DeleteCompleted;
        }
        stateText.text = DeleteRequestComplete;
    }

    Text& stateText;
};

}  // namespace

void AskForDeletion(Actor& by) {
    ui::Confirm(
        by, "アカウントを削除しますか？",
        "サーバーにあるあなたのデータがすべて消え、\nこの端末では遊べなくなります。\n取り消すことはできません。",
        "削除する", [&by] { by.Start(UpdateUserDeleteRequest(by)); }, &theme::win);
}

void BuildAccountRemove(Object& scene) {
    scene.Add<ui::BackGround>();
    Column& middle = scene.Add<Column>(StackStyle(theme::wide, Padding::Even(theme::margin)), Align::Centre);
    middle.Add<Image>(Fixed(240, 125), "logo/wordmark");
    Column& card =
        middle.Add<Column>(MostWidth(400), StackStyle(theme::wide, Padding::Even(theme::margin), theme::dialog));
    scene.Attach<AccountRemoveManager>(card.Add<Text>(theme::body));
    Button& quit = ui::AddButton(card, Width(theme::buttonWidth), theme::button, "終了する");
    quit.clicked.Subscribe(scene, [&scene] { scene.GetStage().Quit(); });
}

}  // namespace app
