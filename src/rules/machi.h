#pragma once

#include <array>
#include <optional>
#include <string>
#include <vector>

#include "rules/decomposition.h"
#include "rules/match.h"

namespace rules {

enum class MachiType { Tanki, Penchan, Kanchan, Ryanmen, Shanpon, kokushiMusoMachi };
inline constexpr int machiTypeLength = 6;
const char* GetName(MachiType type);  // 単騎待ち

struct MachiInfo {
    MachiType machiType = MachiType::Tanki;
    InlineList<HaiData*, 13> hai;       // the winning tiles: one model tile, unless it is a special form
    std::optional<Mentsu> machiMentsu;  // the meld that the winning tile completes

    std::string Print() const;
};
using MachiList = std::vector<MachiInfo>;

// Waits by their kind, indexed by MachiType.
using MachiInfoSet = std::array<MachiList, machiTypeLength>;
MachiInfoSet GetMachiInfoSet(const MachiList& machi);

// What the hand waits on without the removed tile (null removes none). The same wait may appear several times.
MachiList GetMachiList(const ModelTiles& models, HaiSpan hai, MentsuSpan furo, const HaiData* removed,
                       CombSearchType type = CombSearchType::Full);

// Each concealed meld that the winning tile may have completed.
MachiList GetMentsuCompMachiList(const MentsuComp& comp);

// The tiles of a 14-tile hand whose discard leaves it ready, with all their copies.
HaiList GetReachMoveAble(HaiSpan hai, MentsuSpan furo);

// The distinct kinds (ids) of all winning tiles, ascending.
std::vector<int> MachiIds(const MachiList& machi);

}  // namespace rules
