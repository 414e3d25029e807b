#include "rules/match.h"

namespace rules {

ModelTiles::ModelTiles(bool sanma) {
    // One above the physical tiles, so that a model never equals one of them.
    const int model = sanma ? 109 : 137;
    for (const HaiType suit : {HaiType::Manzu, HaiType::Pinzu, HaiType::Souzu})
        for (int n = 1; n <= 9; n++)
            if (!sanma || suit != HaiType::Manzu || n == 1 || n == 9) tiles.emplace_back(suit, n, model);
    for (int n = 1; n <= 4; n++) tiles.emplace_back(HaiType::FanPai, n, model);
    for (int n = 1; n <= 3; n++) tiles.emplace_back(HaiType::Sangen, n, model);
    for (HaiData& tile : tiles) {
        list.push_back(&tile);
        byId[tile.id] = &tile;
    }
}

}  // namespace rules
