#include "app/account/name_dialog.h"

#include "data/player_name.h"
#include "engine/stage.h"
#include "net/user_name.h"
#include "ui/dialog.h"
#include "ui/load_effect.h"
#include "ui/main_manager.h"
#include "ui/notice_dialog.h"
#include "ui/text_filters.h"

namespace app {
namespace {

using namespace engine;
namespace theme = ui::theme;

class NameChengeDialog : public ui::Dialog {
public:
    explicit NameChengeDialog(ui::NameRequest asked) : Dialog("プレイヤー名"), request(std::move(asked)) {
        Content().Add<Text>(theme::body, request.requestRename ? "プレイヤー名が不適切なため\n名前の変更をお願いします"
                                                               : "名前を入力してください");
        field = &Content().Add<InputField>(theme::field, "10文字まで");
        field->name = "name";
        field->Attach<ui::ValidateInputText>(data::LongestPlayerName);
        Content().Add<Text>(theme::small, "ランキングやオンライン対局で表示されます。");
        if (!request.requestRename) AddCloseButton("キャンセル").clicked.Subscribe(*this, [this] { Finish(false); });
        const auto decide = [this] { Start(NameChenge(field->GetText())); };
        Button& button = AddFormButton("決定", theme::primary);
        button.clicked.Subscribe(*this, decide);
        if (request.forceNameInput) {
            button.interactable = false;
            field->changed.Subscribe(button,
                                     [&button](const std::string& text) { button.interactable = !text.empty(); });
        }
        field->entered.Subscribe(*this, decide);
    }

protected:
    void OnStart() override {
        if (!request.requestRename) field->SetText(ui::SaveDataOf(*this).userName.Get());
        field->Focus();
    }

private:
    // After a failure the input stays: a player who must change the name has no other way on.
    Routine NameChenge(std::string typed) {
        if (request.forceNameInput && typed.empty()) co_return;
        if (!data::BanNameCheck(typed)) {
            ui::TempDialog::Open(*this, "この名前は使えません",
                                 "空白だけの名前と、次の文字や言葉を含む名前は\n使えません。\n\n"
                                 "_  ^  ,  #  $  '  \"  =  %\nCPU　離席　復帰　代走");
            co_return;
        }
        if (!co_await ui::WhileLoading(*this, net::ChangeUserName(*this, typed))) {
            ui::TempDialog::Open(*this, "", "通信に失敗しました");
            co_return;
        }
        ui::SaveDataOf(*this).userName = typed;
        GetStage().Shared<ui::NoticeDialog>().Confirm("名前を登録しました");
        Close();
        Finish(true);
    }

    void Finish(bool changed) {
        if (request.nameChangeFinishAction) request.nameChangeFinishAction(changed);
    }

    ui::NameRequest request;
    InputField* field;
};

}  // namespace

void OpenInputDialog(Actor& by, ui::NameRequest request) {
    by.GetStage().Scene().Add<NameChengeDialog>(std::move(request));
}

}  // namespace app
