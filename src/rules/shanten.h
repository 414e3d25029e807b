#pragma once

#include "rules/decomposition.h"

namespace rules {

// Shanten: how many tiles a hand is away from ready. 0 is ready, -1 complete, 13 the ceiling.

int GetBestShantenFromComb(const MentsuCombinationList& combinations);
// Keeps the combinations, for those who evaluate the hand further.
int GetBestShantenAllPaturn(HaiSpan hai, MentsuSpan furo, MentsuCombinationList& combinations, CombSearchType type);

// Four melds and a pair alone. The full depth costs some hundred nanoseconds: it counts and does not search.
int GetBestShanten(HaiSpan hai, MentsuSpan furo, CombSearchType type = CombSearchType::Full);
// Seven pairs and thirteen orphans too; these are counted on the given tiles alone, also after a call.
int GetBestShantenAll(HaiSpan hai, MentsuSpan furo, CombSearchType type = CombSearchType::Full);

}  // namespace rules
