#pragma once

#include "cpu/situation.h"
#include "engine/routine.h"

namespace cpu {

enum class AITargetState {
    Hora,  // attack
    Ori,   // fold
    Both,  // attack with tiles that are safe enough
};

AITargetState IsStateHora(const Situation& situation, int nowShanten, int otherPlayerReachCount);

// Chooses the discard: always one of the seat's tiles. Folding is for the rest of the hand.
engine::Task<rules::HaiData*> DahaiSelectThink(Situation situation);

}  // namespace cpu
