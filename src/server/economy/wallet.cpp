#include "server/economy/wallet.h"

#include <algorithm>

#include "server/coins.h"
#include "server/feature.h"
#include "server/online/booking.h"
#include "server/tournament/tickets.h"
#include "wire/online_home.h"

namespace server {
namespace {

// The balance of a timed ticket is the second at which it ends.
constexpr const char* Tables = R"(
    CREATE TABLE IF NOT EXISTS balances(
        player INTEGER REFERENCES players ON DELETE CASCADE, type INTEGER, amount INTEGER, PRIMARY KEY(player, type));
    CREATE TABLE IF NOT EXISTS owned(
        player INTEGER REFERENCES players ON DELETE CASCADE, type INTEGER, id INTEGER, PRIMARY KEY(player, type, id)))";

constexpr std::int64_t MostOfAKind = 999'999, LongestTicket = 999 * 86'400;

std::int64_t Stored(Call& call, RewardType type) {
    return call.database
        .Value<std::int64_t>("SELECT amount FROM balances WHERE player = ? AND type = ?", call.player, type)
        .value_or(0);
}

void Store(Call& call, RewardType type, std::int64_t amount) {
    call.database.Run("REPLACE INTO balances VALUES(?, ?, ?)", call.player, type, amount);
}

void TellTimeTickets(Call& call, wire::OnlineJson& reply) {
    reply.timeTicket =
        wire::TimeTicketDto{TimeLeft(call, RewardType::FreeTimeTicket), TimeLeft(call, RewardType::RPUpTimeTicket)};
}

// Of tickets that come so, the player is told on the tournament's screen.
std::string GrantCommand(Call& call) {
    const auto type = RewardType(call.form.Int("kind"));
    const int amount = call.form.Int("amount", 1, 99'999'999);
    if (type == RewardType::Ticket || type == RewardType::HanchanTicket)
        GrantTickets(call.database, call.player, type == RewardType::Ticket, amount);
    else
        Grant(call, type, amount);
    return "granted";
}

}  // namespace

void Grant(Call& call, RewardType type, int amount) {
    using enum RewardType;
    switch (type) {
        case Coin: AddCoins(call.database, call.player, amount); return;
        case Ticket:
        case HanchanTicket: AddTickets(call.database, call.player, type == Ticket, amount); return;
        case TicketPiece:
        case IconPoint:
        case DegreePoint:
            return Store(call, type, std::clamp<std::int64_t>(Stored(call, type) + amount, 0, MostOfAKind));
        case Icon:
        case Degree: call.database.Run("REPLACE INTO owned VALUES(?, ?, ?)", call.player, type, amount); return;
        case FreeTimeTicket:
        case RPUpTimeTicket:
            return Store(call, type,
                         call.Seconds() + std::min<std::int64_t>(TimeLeft(call, type).count() + amount, LongestTicket));
        case BattlePassRate: return AskShares(&Shares::passPoints, call, amount);
    }
    throw Refusal("unknown kind of reward");
}

int BalanceOf(Call& call, RewardType type) {
    if (type == RewardType::Ticket || type == RewardType::HanchanTicket)
        return TicketsOf(call.database, call.player, type == RewardType::Ticket);
    return type == RewardType::Coin ? CoinsOf(call.database, call.player) : int(Stored(call, type));
}

int Spend(Call& call, RewardType type, int amount) {
    if (amount < 0 || BalanceOf(call, type) < amount) throw Refusal("too little to pay with");
    Grant(call, type, -amount);
    return BalanceOf(call, type);
}

bool Owns(Call& call, RewardType iconOrDegree, int id) {
    return call.database.Any("SELECT 1 FROM owned WHERE player = ? AND type = ? AND id = ?", call.player, iconOrDegree,
                             id);
}

std::chrono::seconds TimeLeft(Call& call, RewardType timeTicket) {
    return std::chrono::seconds(std::max<std::int64_t>(0, Stored(call, timeTicket) - call.Seconds()));
}

Feature Wallets() {
    return {.tables = Tables,
            .transferred = {"balances", "owned"},
            .commands = {{"grant",
                          {"player", "kind", "amount"},
                          "gives 1 ticket pieces, 2 or 4 tickets, 3 coins, 6 icon points, 8 title points",
                          GrantCommand}},
            .shares = {.online = TellTimeTickets, .stake = [](Call& call, const Entry&, Stake& stake) {
                           if (Runs(call, RewardType::FreeTimeTicket)) stake.free = true;
                       }}};
}

}  // namespace server
