#pragma once

#include <array>

#include "rules/hai.h"

namespace cpu {

// One entry for each kind of tile, by HaiData::id; the codes that are no kind stay 0.
using rules::IDCount;
using IDValue = std::array<float, rules::HaiKindLength>;

constexpr bool IsSuit(int id) { return id < 30; }
constexpr int NumberOf(int suitId) { return suitId % 10 + 1; }

}  // namespace cpu
