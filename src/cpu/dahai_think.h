#pragma once

#include <vector>

#include "cpu/kinds.h"
#include "cpu/situation.h"
#include "engine/routine.h"
#include "rules/decomposition.h"

namespace cpu {

// What discarding one tile promises.
struct DahaiThinkResult {
    rules::HaiData* hai = nullptr;
    float evaluation = 0;  // both ranks as one; higher is better
    float horaRate = 0;    // progress towards a win
    float pointRate = 0;   // value; extended mode only
    float horaRank = 0;    // place among the different rates, 0 is best, always below 1
    float pointRank = 0;
    float averagePoint = 0;
    table::HoraTargetMode targetMode = table::HoraTargetMode::mentsu4;

    void SetEvaluation(float scoreSituation) {
        evaluation = 100 - ((1 - scoreSituation) * horaRank + scoreSituation * pointRank);
    }
};
using DahaiThinkList = std::vector<DahaiThinkResult>;

// One of those with the best chance to win, or else with the best value; null for an empty list.
const DahaiThinkResult* GetBest(const DahaiThinkList& list, engine::Random& random, bool hora = true);

// Looks one draw ahead for every tile that the seat could discard. Best first; empty when nothing may go.
// `last` is the drawn or called tile, or null. Writes the hand target into the seat's parameters.
engine::Task<DahaiThinkList> DahaiThink(const Situation& situation, int nowShanten, rules::HaiList tehaiList,
                                        rules::HaiData* last, bool menzen);

// How much is lost with a tile, whatever the rest of the hand.
float GetHaiPoint(const rules::HaiData& hai, const rules::Match& match, rules::Fan fan);

// The least that a hand of so many han is worth.
float GetHanToPointLowest(int han, rules::Fan fan);

// How much of one suit, how many middle tiles, dora and winds a hand holds. Every way of splitting a hand
// holds the same tiles, so the tiles alone decide.
class FeatureValue {
public:
    FeatureValue(const rules::Match& match, rules::Fan fan) : match(match), fan(fan) {}
    void Add(const rules::HaiData& hai, int sign = 1);
    float Get() const;

private:
    const rules::Match& match;
    rules::Fan fan;
    std::array<int, 5> byType{};
    int value = 0;
};
// The same from the ways of splitting the hand; 0 when none of them is as near as `minS`.
float GetFeatureValue(const rules::Match& match, rules::Fan fan, const rules::MentsuCombinationList& combList,
                      int minS = 13);

}  // namespace cpu
