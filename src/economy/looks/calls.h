#pragma once

#include <functional>

#include "economy/wallet.h"

// The server's calls for icons and titles. What it answers reaches wallet and saved data in any case; `result` runs
// unless its owner has gone.
namespace economy {

void GetLookList(engine::Actor& owner, RewardType iconOrDegree, std::function<void(bool)> result);

// A result below 0: bought. Any other says why not; see ResultErrorString.
void BuyLook(engine::Actor& owner, Reward item, Reward price, bool free, std::function<void(int)> result);

void SetIcon(engine::Actor& owner, int id, std::function<void(bool)> result);
void SetDegree(engine::Actor& owner, int id, std::function<void(bool)> result);

}  // namespace economy
