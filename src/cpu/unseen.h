#pragma once

#include "table/seat/player_base.h"

namespace cpu {

// Every physical tile that the seat cannot see: the wall and the other hands, without the shown dora indicators.
rules::HaiList GetUnOpenhaiList(const table::Table& table, const table::PlayerBase& player);

// The same call with the same physical tiles, in any order.
bool MentsuEqual(const rules::Mentsu& a, const rules::Mentsu& b);

}  // namespace cpu
