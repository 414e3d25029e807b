#include "server/tournament/prizes.h"

#include "server/economy/wallet.h"
#include "server/feature.h"
#include "wire/online_home.h"
#include "wire/prizes.h"

namespace server {
namespace {

constexpr const char* Tables = R"(
    CREATE TABLE IF NOT EXISTS paid_prizes(
        player INTEGER REFERENCES players ON DELETE CASCADE, league INTEGER, season INTEGER,
        PRIMARY KEY(player, league, season)))";

bool IsPaid(Call& call, League league, int season) {
    return call.database.Any("SELECT 1 FROM paid_prizes WHERE player = ? AND league = ? AND season = ?", call.player,
                             league, season);
}

std::optional<wire::MstPickUpRankingRewardSmall> WonPrize(Call& call, League league, int season) {
    const auto standings = Ranking::PickUp(league, season).Standings(call.database);
    return wire::GetReward(PrizeTable(league), RankOf(standings, call.player));
}

void TellOnlinePickUps(Call& call, wire::OnlineJson& reply) {
    TellPickUp(call, League::Tonpu, reply.TofuData);
    TellPickUp(call, League::Hanchan, reply.HanchanData);
    TellPickUp(call, League::SanmaHanchan, reply.HanchanSanmaData);
}

}  // namespace

wire::List<wire::MstPickUpRankingRewardSmall> PrizeTable(League league) {
    const bool eastOnly = league == League::Tonpu || league == League::TournamentTonpu;
    const int coins = int(RewardType::Coin), tickets = int(wire::TicketOf(eastOnly));
    return {{1, coins, 3000}, {2, coins, 2000}, {3, coins, 1000}, {10, tickets, 3}, {100, tickets, 1}};
}

std::optional<wire::MstPickUpRankingRewardSmall> PendingPrize(Call& call, League league, int season) {
    if (IsPaid(call, league, season)) return {};
    return WonPrize(call, league, season);
}

std::optional<wire::MstPickUpRankingRewardSmall> PayPrize(Call& call, League league, int season) {
    const auto prize = WonPrize(call, league, season);
    if (!prize || IsPaid(call, league, season)) return prize;
    call.database.Run("INSERT INTO paid_prizes VALUES(?, ?, ?)", call.player, league, season);
    Grant(call, RewardType(prize->rt), prize->rn);
    return prize;
}

void BookForgottenPrizes(Call& call) {
    for (const auto& [league, season] :
         call.database.Rows<League, int>("SELECT league, season FROM totals WHERE player = ?1 AND season < ?2 EXCEPT "
                                         "SELECT league, season FROM paid_prizes WHERE player = ?1",
                                         call.player, call.RunningSeason().id - 1))
        PayPrize(call, league, season);
}

Feature Prizes() { return {.tables = Tables, .transferred = {"paid_prizes"}, .shares = {.online = TellOnlinePickUps}}; }

}  // namespace server
