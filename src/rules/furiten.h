#pragma once

#include <vector>

#include "rules/machi.h"

namespace rules {

enum class Furiten {
    None,
    Dahai,   // a winning tile lies among the own discards
    Reach,   // let a winning tile pass after its riichi
    Doujun,  // let a winning tile pass since its last draw
};

// Whether a win with these waits is refused. A self-drawn win never is.
Furiten IsFuriten(const Match& match, const HaiData* last, const Seat& player, AgariType agariType,
                  const MachiList& machi);

// Those of the winning kinds that the seat has discarded; `dahai` is the tile about to be discarded, or null.
std::vector<int> DahaiFuritenCheck(const Seat& player, const std::vector<int>& machiIds, const HaiData* dahai);

}  // namespace rules
