#include "server/online/booking.h"

#include "server/coins.h"
#include "server/feature.h"
#include "server/online/memories.h"
#include "server/online/totals.h"

namespace server {
namespace {

Stake StakeOf(Call& call, const Entry& entry) {
    Stake stake = PlainStake(entry.gameType, RungOf(call.database, call.player, entry.gameType));
    stake.free |= entry.free;
    AskShares(&Shares::stake, call, entry, stake);
    return stake;
}

bool CanPay(Call& call, const Entry& entry, const Stake& stake) {
    return stake.free || FreePlaysLeft(call, entry.gameType) > 0 || CoinsOf(call.database, call.player) >= stake.cost;
}

void AddToTotals(Call& call, League league, int season, const Standing& standing) {
    Totals totals = TotalsOf(call.database, call.player, league, season);
    totals.AddGame(standing.rank, standing.point);
    totals.hands += standing.hands;
    totals.hoju += standing.hoju;
    totals.reach += standing.reach;
    for (const Standing::Win& win : standing.wins) totals.AddWin(win.point, win.manganType);
    StoreTotals(call.database, league, season, totals);
}

// The gain is told less the stake: the balance that the player remembers is the one before paying.
wire::OnlineResultJson Reward(Call& call, data::GameType type, const Stake& stake, int rank) {
    Rung rung = RungOf(call.database, call.player, type);
    const int place = rank - 1;
    wire::OnlineResultJson result = rung.Climb(type, rank);
    StoreRung(call.database, call.player, type, rung);
    result.coin = AddCoins(call.database, call.player, stake.coins[place]);
    result.getCoin = stake.coins[place] - stake.cost;
    result.magnificationRate = stake.magnificationRate;
    const Stake plain = PlainStake(type, rung);
    if (stake.magnificationRate > 0)
        result.magnificationDifference = result.getCoin - (plain.coins[place] - plain.cost);
    return result;
}

}  // namespace

Looks LooksOf(Call& call, int player) {
    Looks looks;
    AskShares(&Shares::looks, call, player, looks);
    return looks;
}

std::optional<HubAccounts::Profile> Admit(Call& call, const Entry& entry) {
    const Stake stake = StakeOf(call, entry);
    if (!entry.friendRoom && !CanPay(call, entry, stake)) return {};
    const Rung rung = RungOf(call.database, call.player, entry.gameType);
    const Looks looks = LooksOf(call, call.player);
    HubAccounts::Profile profile{entry.name, rung.rate, rung.Grade(), looks.icon, looks.degree, looks.paid};
    profile.beginner = rung.InBeginnersRoom();
    profile.free = stake.free;
    AskShares(&Shares::styleChart, call, entry.gameType, profile.styleChart);
    return profile;
}

Stake BookStart(Call& call, const Entry& entry) {
    Stake stake = StakeOf(call, entry);
    stake.season = call.RunningSeason().id;
    RememberStart(call, entry.gameType);
    stake.cost = PayStake(call, entry.gameType, stake);
    return stake;
}

HubAccounts::Outcome BookEnd(Call& call, const Entry& entry, const Stake& stake, const Standing& standing) {
    const data::GameType type = entry.gameType;
    SettleStake(call);
    BookedMatch match{type, stake.season, standing, stake, Reward(call, type, stake, standing.rank)};
    AddToTotals(call, LeagueOf(type), match.season, standing);
    RememberMatch(call, type, standing);
    match.result.tensu = standing.point;
    match.result.name = entry.name;
    AskShares(&Shares::matchBooked, call, match);
    return {match.result.ConvertString(), match.piggyBank};
}

}  // namespace server
