#include "guide/help/help_hai.h"

#include <algorithm>
#include <utility>

namespace guide {

static constexpr int Copies = 4, SuitLength = 9, Winds = 4, Kinds = 34;

rules::HaiData GetIHai(const HelpHaiModel& model) {
    const int kind = std::clamp(model.id / Copies, 0, Kinds - 1);
    const int suit = kind / SuitLength, number = kind % SuitLength + 1;
    const bool dragon = rules::HaiType(suit) == rules::HaiType::FanPai && number > Winds;
    rules::HaiData hai(dragon ? rules::HaiType::Sangen : rules::HaiType(suit), dragon ? number - Winds : number);
    hai.isNaki = model.naki;
    hai.isAka = model.id == 19 || model.id == 55 || model.id == 91;
    return hai;
}

HelpHaiModels ReadTiles(std::string_view text) {
    HelpHaiModels tiles;
    std::size_t withSuit = 0;  // the suit's letter follows its numbers
    for (const char c : text) {
        if (const std::size_t suit = std::string_view("mpsz").find(c); suit != std::string_view::npos) {
            for (; withSuit < tiles.size(); withSuit++) tiles[withSuit].id += int(suit) * SuitLength * Copies;
        } else if (c == ' ') {
            tiles.push_back({.id = -1});
            withSuit++;
        } else if (c == '\'') {
            tiles.back().naki = true;
        } else if (c == '#') {
            tiles.back().reverse = true;
        } else {
            tiles.push_back({.id = c == '0' ? 5 * Copies - 1 : (c - '1') * Copies});
        }
    }
    return tiles;
}

std::vector<HelpHaiColumn> ToColumns(const HelpHaiModels& tiles) {
    std::vector<HelpHaiColumn> columns;
    int padding = 0;
    for (std::size_t i = 0; i < tiles.size(); i++) {
        const HelpHaiModel& tile = tiles[i];
        if (tile.id < 0) {
            padding += GapPadding;
            continue;
        }
        columns.push_back({{tile}, std::exchange(padding, 0)});
        if (i + 1 == tiles.size()) break;
        const HelpHaiModel& next = tiles[i + 1];
        if (tile.naki && next.naki && next.id >= 0 && tile.id / Copies == next.id / Copies)
            columns.back().tiles.push_back(tiles[++i]);
    }
    return columns;
}

}  // namespace guide
