#include "online/tournament/dialogs.h"

#include <fmt/format.h>

#include "online/home/explanations.h"
#include "ui/dialog.h"
#include "ui/main_manager.h"
#include "ui/sprite_manager.h"
#include "wire/rewards.h"

namespace online {

using namespace engine;
namespace theme = ui::theme;

namespace {

constexpr Topic topics[] = {
    {"signs/trophy", "毎月の腕くらべ",
     "全員が同じ強さのCPU三人と打ち、ひと月の成績を競います。東風戦と半荘戦は別々に数えます。"},
    {"signs/ticket", "参加するには", "毎日の無料プレイから使い、なくなるとチケットを1枚使います。"},
    {"signs/book", "ルール", "27000点持ち、食いタン・裏ドラあり、赤5なし。全員共通です。"},
    {"signs/gift", "ピックアップ", "規定回数を打つと順位が付きます。上位の報酬は、翌月この画面でもらえます。"},
    {"signs/replay", "中断したとき", "アプリを閉じても、開催期間中ならタイトルから再開できます。"},
    {"signs/info", "途中でやめると", "その対局は、4位として数えます。"},
};

Column& AddTile(Row& row) {
    return row.Add<Column>(Grow().MostWidth(theme::buttonWidth), theme::well, Align::Centre, Align::Centre);
}

}  // namespace

void OpenTournamentHelp(Actor& by) {
    ui::Dialog& dialog = ui::OpenDialog(by, "月例会の遊び方", ui::Dialog::Broad);
    dialog.AddCloseSign();
    AddTopics(dialog.Content(), topics);
}

void OpenTicketGetDialog(Actor& by, int getT, int getH) {
    ui::Dialog& dialog = ui::OpenDialog(by, "チケットを獲得しました");
    Row& both = dialog.Content().Add<Row>(theme::gap, Align::Centre);
    for (const auto& [label, tofuMode, count] : {std::tuple("東風戦", true, getT), {"半荘戦", false, getH}}) {
        if (count <= 0) continue;
        Column& tile = AddTile(both);
        tile.Add<Text>(theme::strong, label);
        tile.Add<Image>(Square(72), ui::SpriteManager::GetRewardItemSprite(int(wire::TicketOf(tofuMode))));
        tile.Add<Text>(theme::title.OneLine(), fmt::format("x{}", count));
    }
    dialog.AddCloseButton();
}

void OpenMiniProfile(Actor& by) {
    ui::Dialog& dialog = ui::OpenDialog(by, "これまでのプレイ回数");
    Row& both = dialog.Content().Add<Row>(theme::gap, Align::Centre);
    for (const bool tofuMode : {true, false}) {
        const int games =
            ui::StoreOf(by).Statistics().GetGetsureiKaiDataSum(data::GetsureiKaiRecordType::kyoku, tofuMode);
        Column& tile = AddTile(both);
        tile.Add<Image>(Fixed(113, 42), tofuMode ? "lobby/name_0" : "lobby/name_1");
        tile.Add<Text>(theme::title.OneLine(), fmt::format("{}回", games));
    }
    dialog.AddCloseButton();
}

}  // namespace online
