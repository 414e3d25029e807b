#pragma once

#include "rules/match.h"

namespace rules {

// How often the seat has drawn in this hand; -1 once anybody has called.
int DrawsWithoutCall(const Match& match, const Seat& player);

// The seat has just drawn its first tile, and nobody has called before.
inline bool IsFirstDraw(const Match& match, const Seat& player) { return DrawsWithoutCall(match, player) == 1; }

}  // namespace rules
