#pragma once

#include <optional>
#include <span>

#include "cpu/dahai_think.h"

namespace cpu {

enum class AITargetState {
    Hora,  // attack
    Ori,   // fold
    Both,  // attack with tiles that are safe enough
};

// Chooses the discard: always one of the seat's tiles. Folding is for the rest of the hand.
engine::Task<rules::HaiData*> DahaiSelectThink(Situation situation);

// The steps of the choice.
AITargetState IsStateHora(const Situation& situation, int nowShanten, int otherPlayerReachCount);

// The hard rules weigh more than the simulation, which only tells apart what they leave alike.
IDValue WithSimulation(IDValue danger, const IDValue& waits, int simulationMax);

// The place in the ranked list of so many discards: weaker levels look further down. None when it lies outside.
std::optional<std::size_t> PickInRange(const Situation& situation, std::size_t count, int shanten);

// The first that is worth its danger; null if none is.
const DahaiThinkResult* SafeEnough(const Situation& situation, std::span<const DahaiThinkResult> candidates,
                                   int shanten, const IDValue& danger);

}  // namespace cpu
