#pragma once

#include <array>
#include <optional>

#include "rules/machi.h"

namespace rules {

// The two forms without four melds. The counts take 13 or 14 concealed tiles. Whether a finished hand scores
// as one of them is for the yaku to say; here is the shape.

namespace ChitoitsuShape {
int GetShanten(HaiSpan hai);
HaiList GetReachMoveAble(HaiSpan hai);                        // of 14 tiles
MachiList GetMachiList(HaiSpan hai);                          // of 13 tiles, one entry at most
bool IsMatch(const MentsuComp& comp);                         // seven pairs of seven kinds
}

namespace KokushimusoShape {
inline constexpr std::array<int, 13> Kokushi_IDs{0, 8, 10, 18, 20, 28, 30, 32, 34, 36, 40, 42, 44};
int GetShanten(HaiSpan hai);
HaiList GetReachMoveAble(HaiSpan hai);
MachiList GetMachiList(const ModelTiles& models, HaiSpan hai);
std::optional<MentsuComp> GetMentsuComp(HaiSpan hai, HaiData* last);  // of 14 tiles: its pair alone
}

}  // namespace rules
