#include "server/online/totals.h"

#include <fmt/core.h>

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

// In the order of the columns.
constexpr int Totals::* sums[] = {&Totals::games,  &Totals::rankSum,   &Totals::tensu,        &Totals::top,
                                  &Totals::second, &Totals::hands,     &Totals::hora,         &Totals::horaTensu,
                                  &Totals::hoju,   &Totals::reach,     &Totals::mangan,       &Totals::haneman,
                                  &Totals::baiman, &Totals::sanbaiman, &Totals::kazoeyakuman, &Totals::yakuman};
constexpr auto eachSum = std::make_index_sequence<std::size(sums)>();

template <std::size_t... I>
std::vector<Totals> Select(std::index_sequence<I...>, Database& database, std::string_view where, auto... values) {
    std::vector<Totals> found;
    for (const auto& row : database.Rows<int, int, int, decltype(int(I))..., int, int>(
             fmt::format("SELECT * FROM totals WHERE {}", where), values...))
        found.push_back(std::apply([](int /*league*/, int /*season*/, auto... own) { return Totals{own...}; }, row));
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
    const auto found = Select(eachSum, database, "league = ? AND season = ? AND player = ?", league, season, player);
    return found.empty() ? Totals{.player = player} : found.front();
}

Totals CareerOf(Database& database, int player, League league) {
    Totals career{.player = player};
    for (const Totals& season :
         Select(eachSum, database, "league = ? AND player = ? ORDER BY season", league, player)) {
        for (const auto sum : sums) career.*sum = data::Sum(career.*sum, season.*sum);
        career.winning = season.winning;
        career.maxWinning = std::max(career.maxWinning, season.maxWinning);
    }
    return career;
}

std::vector<Totals> SeasonTotals(Database& database, League league, int season) {
    return Select(eachSum, database, "league = ? AND season = ? AND games > 0 ORDER BY player", league, season);
}

void StoreTotals(Database& database, League league, int season, const Totals& totals) {
    [&]<std::size_t... I>(std::index_sequence<I...>) {
        database.Run("REPLACE INTO totals VALUES(?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?)",
                     league, season, totals.player, totals.*sums[I]..., totals.winning, totals.maxWinning);
    }(eachSum);
}

Feature SeasonsTotals() { return {.tables = Tables, .moved = {"totals"}}; }

}  // namespace server
