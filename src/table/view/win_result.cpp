#include "table/view/win_result.h"

#include "engine/stage.h"
#include "rules/tensu_info.h"
#include "table/view/game_table.h"
#include "ui/dialog.h"
#include "ui/theme.h"

namespace table {

using namespace engine;
namespace theme = ui::theme;

void ShowWinResult(GameTable& table, const HandResult&, const HandResult::Win& win, std::function<void()> next) {
    const rules::TensuInfo& info = *win.winner->bestTensuInfo;
    const float height = 40 + 24 * float(info.hanTypeList.size());
    auto& dialog = table.GetObject().Need("dialogs").Add<ui::Dialog>(win.winner->playerName, Point{360, height});
    std::string text;
    for (const rules::HanType& line : info.hanTypeList) text += rules::Print(line) + "\n";
    text += "<b>" + std::to_string(info.point) + "点</b> " + rules::ManganTypeString[int(info.manganType)];
    dialog.Content().Add<Text>("yaku", Place{}, text, theme::body);
    dialog.AddButton("次へ", theme::primary, table, std::move(next)).name = "next";
}

}  // namespace table
