#include <algorithm>
#include <cmath>

#include "server/feature.h"
#include "server/online/booking.h"
#include "server/online/figures.h"
#include "server/online/totals.h"
#include "server/pass/points.h"
#include "server/tournament/standings.h"
#include "wire/rankings.h"

// What the paid track of the season pass lets a player see: six rankings, and the others' styles of play.
namespace server {
namespace {

using data::GameType;

// --- Rankings

constexpr std::size_t MostRows = 100;
constexpr std::chrono::days PublishedAfter(2);  // before that, there is little to rank

constexpr struct {
    double (*value)(const Totals&);  // more is better
    bool listsZero = false;
} categories[] = {
    {[](const Totals& totals) -> double { return totals.tensu; }, true},
    {[](const Totals& totals) -> double { return -totals.AverageHoju(); }, true},
    {[](const Totals& totals) -> double { return totals.maxWinning; }},
    {[](const Totals& totals) -> double { return totals.yakuman; }},
    {[](const Totals& totals) -> double { return totals.AverageTop(); }},
    {[](const Totals& totals) -> double { return totals.AverageRentai(); }},
};

// Among equals, the player with more games comes first.
std::vector<Totals> Standings(std::vector<Totals> players, int category) {
    const auto& rule = categories[category];
    std::erase_if(players, [&rule](const Totals& totals) {
        return totals.games < GamesToBeRanked || (!rule.listsZero && rule.value(totals) <= 0);
    });
    std::ranges::sort(players, {}, [&rule](const Totals& totals) {
        return std::tuple(-rule.value(totals), -totals.games, totals.player);
    });
    return players;
}

// Unlike the other rankings, these tell shares in per cent.
wire::OnlineRankingDto RowOf(Call& call, GameType type, const Totals& totals) {
    wire::OnlineRankingDto row = OnlineRowOf(call, type, totals);
    for (float* share : {&row.average_top, &row.average_rentai, &row.average_hoju}) *share *= 100;
    return row;
}

int AskedSeason(Call& call) {
    if (!PassStateOf(call).paid) throw Refusal("only with the paid track");
    return call.form.Int("eventId", 0, call.RunningSeason().id);
}

wire::OnlineBattlePassRankingFirstJson GetRankingFirst(Call& call) {
    const int season = AskedSeason(call);
    const auto type = call.form.GameType("hanchan");
    const Season now = call.RunningSeason();
    const std::chrono::seconds wait = now.start + PublishedAfter - call.LocalNow();
    wire::OnlineBattlePassRankingFirstJson reply{.rankingCreateTimer =
                                                     season == now.id ? std::max(wait, {}) : std::chrono::seconds()};
    const std::vector<Totals> players = SeasonTotals(call.database, LeagueOf(type), season);
    for (int category = 0; category < std::ssize(categories); category++) {
        const std::vector<Totals> standings = Standings(players, category);
        reply.rankingDtoList.push_back(standings.empty() ? wire::OnlineRankingDto()
                                                         : RowOf(call, type, standings.front()));
    }
    return reply;
}

GameType NamedGameType(const Form& form) {
    constexpr std::string_view names[] = {"Tonpu", "Hanchan", "SanmaHanchan"};
    const auto found = std::ranges::find(names, form.Text("hanchan"));
    if (found == std::end(names)) throw Refusal("unknown game type");
    return GameType(found - names);
}

wire::OnlineRankingJson GetRanking(Call& call) {
    const int season = AskedSeason(call);
    const GameType type = NamedGameType(call.form);
    const std::vector<Totals> standings = Standings(SeasonTotals(call.database, LeagueOf(type), season),
                                                    call.form.Int("type", 0, int(std::size(categories)) - 1));
    wire::OnlineRankingJson reply{
        .myRankingDto = RowOf(call, type, TotalsOf(call.database, call.player, LeagueOf(type), season)),
        .myRank = RankOf(standings, call.player)};
    for (std::size_t i = 0; i < std::min(standings.size(), MostRows); i++)
        reply.rankingDtoList.push_back(RowOf(call, type, standings[i]));
    return reply;
}

// --- Styles of play

// From 1 at `poor` to 5 at `great`.
int Mark(double value, double poor, double great) {
    return 1 + int(std::lround(4 * std::clamp((value - poor) / (great - poor), 0.0, 1.0)));
}

wire::StyleChart ChartOf(const Totals& totals) {
    return {.need_num = std::max(0, GamesToBeRanked - totals.games),
            .attack = Mark(totals.AverageHora(), 3000, 8000),
            .defence = Mark(totals.AverageHoju(), 0.22, 0.06),
            .speed = Mark(double(totals.hora) / std::max(1, totals.hands), 0.1, 0.32),
            .adaptability = Mark(totals.AverageRentai(), 0.3, 0.7),
            .intuition = Mark(totals.AverageTop(), 0.1, 0.4)};
}

// A table of newcomers is spared the empty charts.
void TellStyle(Call& call, GameType type, std::optional<wire::UserStyleChartData>& chart) {
    const int season = call.RunningSeason().id;
    const Totals now = TotalsOf(call.database, call.player, LeagueOf(type), season);
    const Totals before = TotalsOf(call.database, call.player, LeagueOf(type), season - 1);
    if (PassStateOf(call).paid || std::max(now.games, before.games) >= GamesToBeRanked)
        chart = {{ChartOf(now), ChartOf(before)}};
}

}  // namespace

Feature PassPerks() {
    return {.functions = {{api::Online::GetOnlineBattlePassRankingFirst, GetRankingFirst},
                          {api::Online::GetOnlineBattlePassRanking, GetRanking}},
            .shares = {.styleChart = TellStyle}};
}

}  // namespace server
