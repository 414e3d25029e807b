#pragma once

#include <optional>

#include "server/tournament/standings.h"
#include "wire/rankings.h"

// What the pick-up ranking of a season pays. A prize waits for its winner during the season after.
namespace server {

wire::List<wire::MstPickUpRankingRewardSmall> PrizeTable(League league);

// All of call.player. The second pays once, and names the prize each time: an earlier answer may have been lost. The
// third books, without a word, what was not fetched in the season after its own.
std::optional<wire::MstPickUpRankingRewardSmall> PendingPrize(Call& call, League league, int season);
std::optional<wire::MstPickUpRankingRewardSmall> PayPrize(Call& call, League league, int season);
void BookForgottenPrizes(Call& call);

// Into the season's block of an online or tournament reply, whose `eventId` is set.
void TellPickUp(Call& call, League league, auto& season) {
    season.pt = Ranking::PickUp(league, season.eventId).type;
    season.lpt = Ranking::PickUp(league, season.eventId - 1).type;
    season.lc = PendingPrize(call, league, season.eventId - 1).has_value();
}

}  // namespace server
