#pragma once

#include <string_view>
#include <vector>

#include "rules/hai.h"

namespace guide {

// A tile of an example.
struct HelpHaiModel {
    int id = 0;            // kind × 4 + copy, the fourth five of a suit being the red one; below 0: a gap
    bool naki = false;     // lies sideways
    bool reverse = false;  // lies face down
    bool operator==(const HelpHaiModel&) const = default;
};
using HelpHaiModels = std::vector<HelpHaiModel>;

rules::HaiData GetIHai(const HelpHaiModel& model);

// Tiles as players write them: "2'34m 11#1#1z 0p". A ' lays the tile before it sideways, a # face down; 0 is a red
// five, a blank a gap.
HelpHaiModels ReadTiles(std::string_view text);

// One place in a row: a tile, or the two sideways ones of an added kan.
struct HelpHaiColumn {
    HelpHaiModels tiles;
    int padding = 0;  // to its left
};
inline constexpr int GapPadding = 10;
std::vector<HelpHaiColumn> ToColumns(const HelpHaiModels& tiles);

}  // namespace guide
