#pragma once

#include <span>

#include "cpu/kinds.h"
#include "rules/decomposition.h"
#include "rules/match.h"
#include "table/seat/ai_parameters.h"

namespace cpu {

struct GetPointCarelessResult {
    float hanPoint = 0;  // dora included; 1000 for a likely yakuman
    float doraV = 0;     // the dora part of it
};

// What an estimate reads besides the ways of splitting the hand.
struct PointCarelessInput {
    const rules::Match& match;
    rules::Fan fan;              // of the seat
    const IDCount& tehaiCount;   // the concealed hand
    const IDCount& unOpenCount;  // what the seat cannot see
    float unOpenMax = 0;
    int shanten = 0;
    table::HoraTargetMode targetMode = table::HoraTargetMode::mentsu4;
    bool isMenzen = true;
    bool isReached = false;
};

// How many han a hand in progress may become worth: fast, and good enough to weigh value against speed.
GetPointCarelessResult GetPointCareless(const PointCarelessInput& input, const rules::MentsuCombinationList& combList,
                                        bool debug = false);

// The chance that the copies of a kind come together: 1 for those in the hand.
float GetMatchAbleValue(int unOpenIndex, const IDCount& tehaiCount, const IDCount& unOpenCount, float unOpenMax);
void GetMatchCountValue(int unOpenIndex, const IDCount& tehaiCount, const IDCount& unOpenCount, float unOpenMax,
                        std::span<float> copies);
float GetMatchRate(std::span<const float> now);
// What a yaku of so many han counts for when `count` of the `max` tiles are there: little until it is near.
float RRRs(float hanRate, float count, float max);

}  // namespace cpu
