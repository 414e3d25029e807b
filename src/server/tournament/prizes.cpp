#include "server/tournament/prizes.h"

#include "server/coins.h"
#include "server/feature.h"
#include "server/season.h"
#include "server/tournament/tickets.h"
#include "wire/online_home.h"
#include "wire/prizes.h"

namespace server {
namespace {

constexpr const char* Tables = R"(
    CREATE TABLE IF NOT EXISTS paid_prizes(
        player INTEGER REFERENCES players ON DELETE CASCADE, league INTEGER, season INTEGER,
        PRIMARY KEY(player, league, season)))";

constexpr int TofuTickets = 2, Coins = 3;  // kinds of reward

int PreviousSeason(const Call& call) { return Season::At(call.LocalNow()).id - 1; }

void TellOnlinePickUps(Call& call, wire::OnlineJson& reply) {
    TellPickUp(call, League::Tonpu, reply.TofuData);
    TellPickUp(call, League::Hanchan, reply.HanchanData);
    TellPickUp(call, League::SanmaHanchan, reply.HanchanSanmaData);
}

}  // namespace

wire::List<wire::MstPickUpRankingRewardSmall> PrizeTable() {
    return {{1, Coins, 3000}, {2, Coins, 2000}, {3, Coins, 1000}, {10, TofuTickets, 3}, {100, TofuTickets, 1}};
}

std::optional<wire::MstPickUpRankingRewardSmall> PendingPrize(Call& call, League league) {
    const int season = PreviousSeason(call);
    if (call.database.Value<int>("SELECT 1 FROM paid_prizes WHERE player = ? AND league = ? AND season = ?",
                                 call.player, league, season))
        return {};
    const int rank = RankOf(Ranking::PickUp(league, season).Standings(call.database), call.player);
    return wire::GetReward(PrizeTable(), rank);
}

std::optional<wire::MstPickUpRankingRewardSmall> PayPendingPrize(Call& call, League league) {
    const auto prize = PendingPrize(call, league);
    if (!prize) return {};
    call.database.Run("INSERT INTO paid_prizes VALUES(?, ?, ?)", call.player, league, PreviousSeason(call));
    if (prize->rt == Coins)
        AddCoins(call.database, call.player, prize->rn);
    else
        AddTickets(call.database, call.player, true, prize->rn);
    return prize;
}

Feature Prizes() { return {.tables = Tables, .transferred = {"paid_prizes"}, .shares = {.online = TellOnlinePickUps}}; }

}  // namespace server
