#pragma once

#include "rules/match.h"

namespace rules {

// The tile that an indicator makes dora.
HaiData* DoraToDoraHyouji(const Match& match, const HaiData& indicator);

// For marking tiles: red fives (even where they don't count) and what the shown indicators name.
bool IsDora(const Match& match, const HaiData& hai);

}  // namespace rules
