#include "server/online/totals.h"

#include <fmt/format.h>

#include <algorithm>

#include "data/reading.h"
#include "server/feature.h"

namespace server {
namespace {

constexpr const char* Tables = R"(
    CREATE TABLE IF NOT EXISTS totals(
        league INTEGER, season INTEGER, player INTEGER REFERENCES players ON DELETE CASCADE,
        games INTEGER, rank_sum INTEGER, tensu INTEGER, top INTEGER, second INTEGER,
        hands INTEGER, hora INTEGER, hora_tensu INTEGER, hoju INTEGER, reach INTEGER,
        mangan INTEGER, haneman INTEGER, baiman INTEGER, sanbaiman INTEGER, kazoeyakuman INTEGER, yakuman INTEGER,
        winning INTEGER, max_winning INTEGER,
        PRIMARY KEY(league, season, player)))";

std::vector<Totals> Select(Database& database, std::string_view where, auto... values) {
    // The columns come in the order of the members.
    const std::string query = fmt::format(
        "SELECT player, games, rank_sum, tensu, top, second, hands, hora, hora_tensu, hoju, reach, "
        "mangan, haneman, baiman, sanbaiman, kazoeyakuman, yakuman, winning, max_winning FROM totals WHERE {}",
        where);
    std::vector<Totals> found;
    for (const auto& row :
         database.Rows<int, int, int, int, int, int, int, int, int, int, int, int, int, int, int, int, int, int, int>(
             query, values...))
        found.push_back(std::make_from_tuple<Totals>(row));
    return found;
}

}  // namespace

void Totals::AddGame(int rank, int finalTensu) {
    games++;
    rankSum += rank;
    tensu = data::Sum(tensu, finalTensu);
    top += rank == 1;
    second += rank == 2;
    winning = rank == 1 ? winning + 1 : 0;
    maxWinning = std::max(maxWinning, winning);
}

void Totals::AddWin(int point, rules::ManganType limit) {
    int* const limits[] = {nullptr, &mangan, &haneman, &baiman, &sanbaiman, &kazoeyakuman, &yakuman, &yakuman};
    hora++;
    horaTensu = data::Sum(horaTensu, point);
    if (int* count = limits[std::size_t(limit)]) ++*count;
}

Totals TotalsOf(Database& database, int player, League league, int season) {
    const auto found = Select(database, "league = ? AND season = ? AND player = ?", league, season, player);
    return found.empty() ? Totals{.player = player} : found.front();
}

Totals CareerOf(Database& database, int player, League league) {
    static constexpr int Totals::* sums[] = {
        &Totals::games,  &Totals::rankSum,   &Totals::tensu,        &Totals::top,    &Totals::second, &Totals::hands,
        &Totals::hora,   &Totals::horaTensu, &Totals::hoju,         &Totals::reach,  &Totals::mangan, &Totals::haneman,
        &Totals::baiman, &Totals::sanbaiman, &Totals::kazoeyakuman, &Totals::yakuman};
    Totals career{.player = player};
    for (const Totals& season : Select(database, "league = ? AND player = ? ORDER BY season", league, player)) {
        for (const auto sum : sums) career.*sum = data::Sum(career.*sum, season.*sum);
        career.winning = season.winning;
        career.maxWinning = std::max(career.maxWinning, season.maxWinning);
    }
    return career;
}

std::vector<Totals> SeasonTotals(Database& database, League league, int season) {
    return Select(database, "league = ? AND season = ? AND games > 0 ORDER BY player", league, season);
}

void StoreTotals(Database& database, League league, int season, const Totals& of) {
    database.Run("REPLACE INTO totals VALUES(?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?)", league,
                 season, of.player, of.games, of.rankSum, of.tensu, of.top, of.second, of.hands, of.hora, of.horaTensu,
                 of.hoju, of.reach, of.mangan, of.haneman, of.baiman, of.sanbaiman, of.kazoeyakuman, of.yakuman,
                 of.winning, of.maxWinning);
}

Feature SeasonsTotals() { return {.tables = Tables, .moved = {"totals"}}; }

}  // namespace server
