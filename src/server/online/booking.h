#pragma once

#include <optional>
#include <string>

#include "server/call.h"
#include "server/hub/hub_accounts.h"
#include "server/online/ladder.h"
#include "wire/online_result.h"

// A ranked match in the books of call.player, from the door to its result.
namespace server {

// How others see a player, at a table and in a ranking.
struct Looks {
    int icon = 1;
    int degree = 1;
    int paid = 0;  // 1: the player holds the paid season pass
};
Looks LooksOf(Call& call, int player);

// A match whose totals, rate, grade and coins have just been booked. What is added to `result` reaches the player's
// result screen.
struct BookedMatch {
    data::GameType type;
    int season;
    const Standing& standing;
    const Stake& stake;
    wire::OnlineResultJson result;
    std::optional<wire::PiggyBankData> piggyBank{};
};

std::optional<HubAccounts::Profile> Admit(Call& call, const Entry& entry);  // none: the player can't pay for it
Stake BookStart(Call& call, const Entry& entry);
HubAccounts::Outcome BookEnd(Call& call, const Entry& entry, const Stake& stake, const Standing& standing);

}  // namespace server
