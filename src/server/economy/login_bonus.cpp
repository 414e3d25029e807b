#include "server/coins.h"
#include "server/economy/wallet.h"
#include "server/feature.h"
#include "server/online/booking.h"
#include "wire/tickets.h"

// A present with each day's first ranked match. A day without one costs nothing: the cycle waits.
namespace server {
namespace {

constexpr const char* Tables = R"(
    CREATE TABLE IF NOT EXISTS login_days(
        player INTEGER PRIMARY KEY REFERENCES players ON DELETE CASCADE, last_day INTEGER, days INTEGER))";

constexpr wire::LoginBonusDto Cycle[] = {{1, 50}, {2, 50}, {3, 100}, {4, 100}, {5, 150}, {6, 150}, {7, 300}};
constexpr int MembersExtra = 100;

void GrantTodays(Call& call, BookedMatch& match) {
    const int today = call.Today();
    const auto [lastDay, days] =
        call.database.Row<int, int>("SELECT last_day, days FROM login_days WHERE player = ?", call.player)
            .value_or(std::tuple(0, 0));
    if (lastDay == today || lastDay == today + 1) return;  // one further ahead is of a clock that was wrong
    call.database.Run("REPLACE INTO login_days VALUES(?, ?, ?)", call.player, today, days + 1);

    const wire::LoginBonusDto& present = Cycle[std::size_t(days) % std::size(Cycle)];
    const int extra = IsMember(call, match.type) ? MembersExtra : 0;
    match.result.coinJson = wire::CoinJson{.loginBonusList = std::vector(std::begin(Cycle), std::end(Cycle)),
                                           .todayBonus = present,
                                           .loginCount = days + 1,
                                           .coin = AddCoins(call.database, call.player, present.volume + extra),
                                           .bonus = extra};
}

// It grants nothing, so it names no day.
wire::CoinJson GetLoginBonus(Call& call) {
    const Looks looks = LooksOf(call, call.player);
    return {.icon = looks.icon, .coin = CoinsOf(call.database, call.player), .degree = looks.degree};
}

}  // namespace

Feature LoginBonus() {
    return {.tables = Tables,
            .transferred = {"login_days"},
            .functions = {{api::Coin::GetLoginBonus, GetLoginBonus}},
            .shares = {.matchBooked = GrantTodays}};
}

}  // namespace server
