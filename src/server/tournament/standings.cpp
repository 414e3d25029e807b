#include "server/tournament/standings.h"

#include <algorithm>
#include <functional>

#include "server/online/ladder.h"

namespace server {
namespace {

enum Type { Top = 1, AverageTop, AverageRentai, AverageTensu = 5, AverageRank, TotalTensu = 14 };

template <auto Member>
double Read(const Totals& totals) {
    return std::invoke(Member, totals);
}

// By type.
constexpr double (*values[RankingTypes])(const Totals&) = {
    Read<&Totals::games>,        Read<&Totals::top>,          Read<&Totals::AverageTop>,  Read<&Totals::AverageRentai>,
    Read<&Totals::maxWinning>,   Read<&Totals::AverageTensu>, Read<&Totals::AverageRank>, Read<&Totals::AverageHora>,
    Read<&Totals::mangan>,       Read<&Totals::haneman>,      Read<&Totals::baiman>,      Read<&Totals::sanbaiman>,
    Read<&Totals::kazoeyakuman>, Read<&Totals::yakuman>,      Read<&Totals::tensu>,
};

// They take turns; none of them asks for a rare hand.
constexpr Type pickUps[] = {TotalTensu, AverageRank, Top, AverageTensu, AverageRentai};

}  // namespace

Ranking Ranking::PickUp(League league, int season) {
    return {league, season, pickUps[(std::size_t(season) + std::size_t(league)) % std::size(pickUps)]};
}

double Ranking::ValueOf(const Totals& totals) const { return values[type](totals); }

bool Ranking::Lists(const Totals& totals) const {
    if (!all && totals.games < GamesToBeRanked) return false;
    if (IsTournament(league) && totals.tensu < 1) return false;
    const double value = ValueOf(totals);
    const bool isShare = type == AverageTop || type == AverageRentai;
    return isShare ? float(value) * 100 >= 1 : value > 0;  // in the game's precision
}

// Among equals, the player with more games comes first, and then the one who registered first.
std::vector<Totals> Ranking::Standings(Database& database) const {
    std::vector<Totals> players = SeasonTotals(database, league, season);
    std::erase_if(players, [this](const Totals& totals) { return !Lists(totals); });
    std::ranges::sort(players, {}, [this](const Totals& totals) {
        return std::tuple(type == AverageRank ? ValueOf(totals) : -ValueOf(totals), -totals.games, totals.player);
    });
    return players;
}

int RankOf(const std::vector<Totals>& standings, int player) {
    const auto found = std::ranges::find(standings, player, &Totals::player);
    return found == standings.end() ? 0 : int(found - standings.begin()) + 1;
}

int TimesRankedIn(Call& call, bool tournament) {
    int times = 0;
    for (const auto& [league, season] : call.database.Rows<League, int>(
             "SELECT league, season FROM totals WHERE player = ? AND season < ?", call.player, call.RunningSeason().id))
        times += IsTournament(league) == tournament &&
                 Ranking::PickUp(league, season).Lists(TotalsOf(call.database, call.player, league, season));
    return times;
}

}  // namespace server
