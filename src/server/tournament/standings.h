#pragma once

#include <vector>

#include "server/call.h"
#include "server/online/totals.h"

// The order of a season's players, online and in the tournament.
namespace server {

inline constexpr int RankingTypes = 15;

constexpr League TournamentLeague(bool tofuMode) {
    return tofuMode ? League::TournamentTonpu : League::TournamentHanchan;
}
constexpr bool IsTournament(League league) { return league >= League::TournamentTonpu; }

// One of a season's rankings. Without `all`, only of those who have played enough games.
struct Ranking {
    League league;
    int season;
    int type;
    bool all = false;

    static Ranking PickUp(League league, int season);  // the one that has prizes
    bool operator==(const Ranking&) const = default;

    std::vector<Totals> Standings(Database& database) const;  // best first
    // The game drops rows that have nothing to show and then counts, so we list none of those.
    bool Lists(const Totals& totals) const;
    double ValueOf(const Totals& totals) const;
};

int RankOf(const std::vector<Totals>& standings, int player);  // from 1; 0 if not among them

// The seasons that are over and had call.player in their pick-up ranking: of the tournament, or of online play.
int TimesRankedIn(Call& call, bool tournament = true);

}  // namespace server
