#pragma once

#include <vector>

#include "economy/wallet.h"
#include "wire/online_home.h"

namespace economy {

// Tells, one dialog after the other, what the online state says that memberships have brought. For developers,
// `allCards` shows each renewal card whatever it says.
void OpenVipRewards(engine::Actor& by, bool allCards = false);

// The renewal card has four stamps, counted from 0.
enum class StampState { Off, Animation, On };
StampState StateOfStamp(int stamp, int renewal);
std::vector<Reward> CreateRewardList(int stamp, int coinBonus,
                                     const wire::List<wire::MstSubscriptionContinuationDto>& table);

}  // namespace economy
