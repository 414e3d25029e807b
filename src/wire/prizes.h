#pragma once

#include <algorithm>
#include <optional>

#include "wire/rankings.h"

namespace wire {

// The bracket of a prize table that this rank falls into.
inline std::optional<MstPickUpRankingRewardSmall> GetReward(const List<MstPickUpRankingRewardSmall>& list, int myRank) {
    const auto found = std::ranges::find_if(list, [myRank](const auto& bracket) { return bracket.r >= myRank; });
    if (myRank < 1 || found == list.end()) return {};
    return *found;
}

}  // namespace wire
