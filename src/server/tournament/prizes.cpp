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

int PreviousSeason(const Call& call) { return call.RunningSeason().id - 1; }

bool IsPaid(Call& call, League league) {
    return call.database.Any("SELECT 1 FROM paid_prizes WHERE player = ? AND league = ? AND season = ?", call.player,
                             league, PreviousSeason(call));
}

std::optional<wire::MstPickUpRankingRewardSmall> WonPrize(Call& call, League league) {
    const auto standings = Ranking::PickUp(league, PreviousSeason(call)).Standings(call.database);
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

std::optional<wire::MstPickUpRankingRewardSmall> PendingPrize(Call& call, League league) {
    if (IsPaid(call, league)) return {};
    return WonPrize(call, league);
}

std::optional<wire::MstPickUpRankingRewardSmall> PayPrize(Call& call, League league) {
    const auto prize = WonPrize(call, league);
    if (!prize || IsPaid(call, league)) return prize;
    call.database.Run("INSERT INTO paid_prizes VALUES(?, ?, ?)", call.player, league, PreviousSeason(call));
    Grant(call, RewardType(prize->rt), prize->rn);
    return prize;
}

Feature Prizes() { return {.tables = Tables, .transferred = {"paid_prizes"}, .shares = {.online = TellOnlinePickUps}}; }

}  // namespace server
