#pragma once

#include "cpu/kinds.h"
#include "cpu/situation.h"
#include "engine/routine.h"

namespace cpu {

// Deals the other seats plausible complete hands from the tiles that the player cannot see, over and over, and
// counts how often each kind was one that somebody waits for.
engine::Task<IDValue> MentsuModelGuess(const Situation& situation, int simulationMax);

}  // namespace cpu
