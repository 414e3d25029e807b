#pragma once

#include <vector>

#include "data/match_kind.h"
#include "rules/tensu_info.h"
#include "server/database.h"

// What a player's games add up to, season by season: all that rankings and profiles tell.
namespace server {

// What has rankings of its own. The first three are the game types of online play.
enum class League { Tonpu, Hanchan, SanmaHanchan, TournamentTonpu, TournamentHanchan };
constexpr League LeagueOf(data::GameType type) { return League(type); }

struct Totals {
    int player = 0;
    int games = 0, rankSum = 0, tensu = 0, top = 0, second = 0;
    int hands = 0, hora = 0, horaTensu = 0, hoju = 0, reach = 0;
    int mangan = 0, haneman = 0, baiman = 0, sanbaiman = 0, kazoeyakuman = 0, yakuman = 0;
    int winning = 0, maxWinning = 0;  // first places in a row

    void AddGame(int rank, int finalTensu);
    void AddWin(int point, rules::ManganType limit);

    // 0 without a game or a win; shares are fractions of 1.
    float AverageTop() const { return Per(top, games); }
    float AverageRentai() const { return Per(top + second, games); }
    float AverageRank() const { return Per(rankSum, games); }
    float AverageTensu() const { return Per(tensu, games); }
    float AverageHora() const { return Per(horaTensu, hora); }
    float AverageHoju() const { return Per(hoju, hands); }

private:
    static float Per(int sum, int count) { return count > 0 ? float(double(sum) / count) : 0; }
};

Totals TotalsOf(Database& database, int player, League league, int season);       // all 0 if nothing was played
Totals CareerOf(Database& database, int player, League league);                   // of all seasons
std::vector<Totals> SeasonTotals(Database& database, League league, int season);  // of all who have played, by number
void StoreTotals(Database& database, League league, int season, const Totals& totals);

}  // namespace server
