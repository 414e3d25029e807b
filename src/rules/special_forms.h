#pragma once

#include "rules/match.h"

// The two hands that are not four melds and a pair. All of it judges concealed tiles alone.
namespace rules::chitoitsu {

int GetShanten(const HaiList& haiList);            // 13 or 14 tiles; -1 is complete
HaiList GetReachMoveAble(const HaiList& haiList);  // 14 tiles: what may go to keep the hand closest
HaiList GetMachiList(const HaiList& haiList);      // 13 tiles: the single tile that waits for its like, if it is ready

}  // namespace rules::chitoitsu

namespace rules::kokushimuso {

inline constexpr std::array Kokushi_IDs{0, 8, 10, 18, 20, 28, 30, 32, 34, 36, 40, 42, 44};

int GetShanten(const HaiList& haiList);
HaiList GetReachMoveAble(const HaiList& haiList);
HaiList GetMachiList(const HaiList& haiList, const ModelTiles& models);  // 13 tiles: every tile that completes it

}  // namespace rules::kokushimuso
