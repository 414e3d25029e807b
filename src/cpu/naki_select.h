#pragma once

#include <optional>
#include <vector>

#include "cpu/dahai_think.h"

namespace cpu {

struct NakiAnswer {
    rules::NakiType type = rules::NakiType::AfterNakiPass;  // the pass, for offers of the own turn too
    std::optional<rules::Mentsu> targetNakiMentsu;          // the meld that it wants to call, if it minds
};

// Answers what the rules offer the seat outside its discard. `last` is the drawn or the discarded tile.
engine::Task<NakiAnswer> NakiSelect(Situation situation, std::vector<rules::NakiType> offered, rules::HaiData* last);

// Whether a ready hand declares riichi, by its best discard.
bool WorthReach(const Situation& situation, const DahaiThinkResult& best);

// What a hand may become worth, as it is or after a call.
struct HandValue {
    int shanten = 13;
    float han = 0;    // dora included
    float value = 0;  // without dora
};
bool WorthCalling(const Situation& situation, const HandValue& now, const HandValue& called);

// The points that a hand should bring for the seat's standing.
int GetNeedPoint(const Situation& situation);

}  // namespace cpu
