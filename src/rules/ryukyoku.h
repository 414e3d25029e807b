#pragma once

#include "rules/match.h"

namespace rules {

// How a hand ends without a winner; the numbers are those of hand records.
enum class RyukyokuType { Normal, SufuRenda, KyushuKyuhai, FourReach, TripleRon, SukanNagare };

// Whether the hand ends (or may be ended) this way. The caller asks only where the rule is on.
bool SuFuRenda(const Match& match);                         // after a discard
bool KyushuKyuhai(const Match& match, const Seat& player);  // after a draw
bool SukanNagare(const Match& match);                       // after a kan

// Nine kinds of terminals and honours in the hand, whenever that is.
bool IsKyushuKyuhai(const Seat& player);

}  // namespace rules
