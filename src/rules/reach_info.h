#pragma once

#include <optional>
#include <utility>

#include "rules/machi.h"

namespace rules {

// How many tiles of each kind the seat cannot see.
IDCount GetUnOpenhaiCount(const Match& match, const Seat& player);

// The tiles that may be discarded to declare riichi without being furiten.
HaiList FuritenReachCheck(const Match& match, const Seat& player);

// The riichi discard with the most unseen winning tiles, and its waits.
std::optional<std::pair<HaiData*, MachiList>> GetBestTenpaiDahai(const Match& match, const Seat& player);

}  // namespace rules
