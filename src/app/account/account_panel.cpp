#include "app/account/account_panel.h"

#include "app/account/account_remove.h"
#include "app/account/name_dialog.h"
#include "app/account/transfer.h"
#include "ui/dialog.h"
#include "ui/main_manager.h"
#include "ui/setting_row.h"
#include "ui/sprite_manager.h"

namespace app {
namespace {

using namespace engine;
namespace theme = ui::theme;

void AddPlayer(ui::Dialog& panel) {
    Row& player = panel.Content().Add<Row>(StackStyle(theme::roomy, Padding::Even(theme::gap), theme::tray));
    player.Add<ui::IconImage>(Square(theme::rowHeight));
    Text& name = player.Add<Text>(Grow(), theme::heading.Left().Cut());
    const auto show = [&name](bool /*changed*/) { name.text = data::NameCheck(ui::SaveDataOf(name).userName); };
    show(false);
    ui::AddButton(player, theme::button, "名前を変更").clicked.Subscribe(panel, [&panel, show] {
        OpenInputDialog(panel, {.nameChangeFinishAction = show});
    });
}

void AddWay(ui::Dialog& panel, const char* label, const char* note, void (*go)(Actor&)) {
    auto& row = panel.Content().Add<ui::SettingRow>(label);
    row.SetNote(note);
    row.SetValue("");
    row.clicked.Subscribe(panel, [&panel, go] { go(panel); });
}

}  // namespace

void AddAccountButton(Object& row) {
    Button& button = ui::AddButton(row, Height(theme::touch), theme::signButton);
    button.name = "account";
    Row& face = button.Add<Row>(StackStyle(theme::tight, Padding::Sides(theme::gap)));
    face.Add<ui::IconImage>(Square(theme::margin + theme::tight));
    face.Add<Text>(theme::small.In(theme::ivory).OneLine(), "アカウント");
    button.clicked.Subscribe(button, [&button] { OpenAccountPanel(button); });
}

void OpenAccountPanel(Actor& by) {
    ui::Dialog& panel = ui::OpenDialog(by, "アカウント");
    panel.AddCloseSign();
    panel.Content().style.gap = theme::gap;
    AddPlayer(panel);
    if (ui::SaveDataOf(by).showInheritance) {
        AddWay(panel, "引き継ぎコードを発行", "この端末のデータを、別の端末へ移す", Issue);
        AddWay(panel, "引き継ぎコードを入力", "前の端末のデータを、この端末へ移す", OpenInheritance);
    }
    AddWay(panel, "アカウントを削除", "すべてのデータを消す。元には戻せない", AskForDeletion);
}

}  // namespace app
