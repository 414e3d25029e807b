#pragma once

#include <span>
#include <vector>

#include "rules/hai.h"

namespace data {
class Debug;
}

namespace table {

// Orders a wall so that its deal gives the developer's preset hands, each once. The record then replays by itself.
void PresetDeal(data::Debug& debug, std::vector<int>& wall, std::span<const rules::HaiData> tiles, int playerCount);

}  // namespace table
