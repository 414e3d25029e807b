#pragma once

#include <optional>
#include <vector>

#include "cpu/situation.h"
#include "engine/routine.h"

namespace cpu {

struct NakiAnswer {
    rules::NakiType type = rules::NakiType::AfterNakiPass;  // the pass, for offers of the own turn too
    std::optional<rules::Mentsu> targetNakiMentsu;          // the meld that it wants to call, if it minds
};

// Answers what the rules offer the seat outside its discard. `last` is the drawn or the discarded tile.
engine::Task<NakiAnswer> NakiSelect(Situation situation, std::vector<rules::NakiType> offered, rules::HaiData* last);

// The points that a hand should bring for the seat's standing.
int GetNeedPoint(const Situation& situation);

}  // namespace cpu
