#include "economy/bonus/payout_table.h"

#include <fmt/format.h>

#include <array>

#include "economy/reward_view.h"
#include "engine/stage.h"
#include "online/ranking/ranking_entry.h"
#include "online/session.h"
#include "wire/hub_records.h"

namespace economy {

using namespace engine;
namespace theme = ui::theme;

namespace {

constexpr std::size_t PercentCount = 3;
constexpr Colour WinnersShare = Colour::Hex(0xff9518);

using Multipliers = std::vector<wire::MstMagnicationDto>;

Grid& AddLine(Object& table, const Multipliers& group, const BoxStyle& body) {
    return table.Add<Grid>(ByLayout(int(group.size()) + 1),
                           StackStyle(theme::gap, Padding::Sides(theme::gap, 5), body));
}

void AddStakes(Object& table, const Multipliers& group) {
    Grid& line = AddLine(table, group, theme::tray);
    line.Add<Text>(theme::small, "倍率\n参加コイン");
    for (const wire::MstMagnicationDto& row : group) {
        Column& stake = line.Add<Column>(0);
        stake.Add<Text>(theme::number.In(theme::gold).OneLine(), online::GetRateString(row.rate));
        Row& bet = stake.Add<Row>(theme::tight, Align::Centre);
        bet.Add<Image>(Square(theme::signSmall), RewardSprite(RewardType::Coin));
        bet.Add<Text>(theme::small.In(theme::ivory).OneLine(), std::to_string(row.bet));
    }
}

void AddRank(Object& table, const Multipliers& group, int rank) {
    Grid& line = AddLine(table, group, theme::row);
    line.Add<Text>(theme::number.In(theme::ranks[rank - 1]).MarkedUpFor(22), online::GetRankString(rank));
    for (const wire::MstMagnicationDto& row : group)
        line.Add<Text>(theme::number.In(rank == 1 ? WinnersShare : theme::ivory).OneLine(),
                       fmt::format("{}%", PayoutPercent(row, rank)));
}

}  // namespace

std::int64_t PayoutPercent(const wire::MstMagnicationDto& row, int rank) {
    const std::int64_t coins = std::array{row.coin_1, row.coin_2, row.coin_3, row.coin_4}.at(std::size_t(rank - 1));
    return row.bet == 0 ? 0 : coins * 100 / row.bet;
}

void OpenPayoutTable(Actor& by, data::GameType gameType) {
    const auto& season = online::HeldSeason(by);
    if (!season) return;
    Multipliers group = season->MagnificationGroup(gameType);
    if (group.size() > PercentCount) group.resize(PercentCount);

    ui::Dialog& dialog = ui::OpenDialog(by, "倍率アップ");
    dialog.AddCloseSign();
    dialog.Content().Add<Text>(theme::body, "倍率を上げると参加コインが増え、\n順位に応じて戻る割合も上がります。");
    Column& table = dialog.Content().Add<Column>(theme::tight);
    AddStakes(table, group);
    for (int rank = 1; rank <= wire::PlayerCount(gameType == data::GameType::SanmaHanchan); rank++)
        AddRank(table, group, rank);
    dialog.Content().Add<Text>(theme::small, "倍率ボタンを押すたびに切り替わります");
}

}  // namespace economy
