#pragma once

#include <array>

#include "rules/hai_utility.h"
#include "rules/machi.h"

namespace rules {

// The two forms without four melds, as 13 or 14 concealed tiles. Whether a finished hand scores as one of them is
// for the yaku to say; here is the shape.

namespace ChitoitsuShape {
int GetShanten(const Kinds& kinds);
inline int GetShanten(HaiSpan hai) { return GetShanten(Kinds(hai)); }
HaiList GetReachMoveAble(HaiSpan hai);  // of 14 tiles
MachiList GetMachiList(HaiSpan hai);    // of 13 tiles, one entry at most
}  // namespace ChitoitsuShape

namespace KokushimusoShape {
inline constexpr std::array<int, 13> Kokushi_IDs{0, 8, 10, 18, 20, 28, 30, 32, 34, 36, 40, 42, 44};
int GetShanten(const Kinds& kinds);
inline int GetShanten(HaiSpan hai) { return GetShanten(Kinds(hai)); }
HaiList GetReachMoveAble(HaiSpan hai);
MachiList GetMachiList(const ModelTiles& models, HaiSpan hai);
}  // namespace KokushimusoShape

}  // namespace rules
