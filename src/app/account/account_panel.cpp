#include "app/account/account_panel.h"

#include "app/account/account_remove.h"
#include "app/account/name_dialog.h"
#include "app/account/transfer.h"
#include "engine/stage.h"
#include "ui/labels.h"
#include "ui/main_manager.h"
#include "ui/screen.h"
#include "ui/setting_row.h"
#include "ui/sprite_manager.h"
#include "ui/theme.h"

namespace app {
namespace {

using namespace engine;
namespace theme = ui::theme;

void AddPlayer(Object& to) {
    constexpr float IconSize = 112, CardWidth = 290;
    Column& card = to.Add<Column>(ByLayout(Sizing(), Width(CardWidth)),
                                  StackStyle(theme::wide, Padding::Even(theme::margin), theme::panel), Align::Centre);
    card.Add<ui::IconImage>(Square(IconSize));
    Text& name = card.Add<Text>(theme::heading.Cut());
    const auto show = [&name](bool /*changed*/) { name.text = data::NameCheck(ui::SaveDataOf(name).userName); };
    show(false);
    ui::AddButton(card, Width(theme::buttonWidth), theme::button, "名前を変更").clicked.Subscribe(card, [&card, show] {
        OpenInputDialog(card, {.nameChangeFinishAction = show});
    });
}

void AddWay(Object& ways, const char* label, const char* note, void (*go)(Actor&)) {
    auto& row = ways.Add<ui::SettingRow>(label);
    row.SetNote(note);
    row.SetValue("");
    row.clicked.Subscribe(row, [&row, go] { go(row); });
}

void OpenAccountPanel(Actor& by) {
    auto& screen = by.GetStage().Scene().Add<ui::Screen>("アカウント");
    screen.LieOver();
    Flow& parts = screen.Body().Add<Flow>(Grow(), StackStyle(theme::wide, Padding::Even(theme::gap)));
    AddPlayer(parts);
    Column& ways = parts.Add<Column>(Grow(), theme::gap);
    if (ui::SaveDataOf(by).showInheritance) {
        ui::AddHeading(ways, "引き継ぎ", "別の端末で続けられますが、途中の対局は移せません");
        AddWay(ways, "引き継ぎコードを発行", "今までの端末で行います", Issue);
        AddWay(ways, "引き継ぎコードを入力", "新しい端末で行います", OpenInheritance);
    }
    ways.Add(Grow());  // some press on at one spot, which must not lead here and then to the question's red answer
    ui::AddHeading(ways, "退会");
    AddWay(ways, "アカウントを削除", "すべてのデータが消え、元には戻せません", AskForDeletion);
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

}  // namespace app
