#include "rules/dora.h"

#include <algorithm>

namespace rules {

HaiData* DoraToDoraHyouji(const Match& match, const HaiData& indicator) {
    const int digit = indicator.id % 10;
    const int decade = indicator.id - digit;
    int next = digit == 8 ? 0 : digit + 1;
    if (indicator.haiType == HaiType::FanPai) next = digit == 6 ? 0 : digit + 2;
    if (indicator.haiType == HaiType::Sangen) next = digit == 4 ? 0 : digit + 2;
    // With three players only the 1 and the 9 of characters exist.
    if (indicator.haiType == HaiType::Manzu && match.IsSanmaMode()) next = digit == 0 ? 8 : 0;
    return match.models[decade + next];
}

bool IsDora(const Match& match, const HaiData& hai) {
    return hai.isAka || std::ranges::any_of(match.doraHaiList, [&](const HaiData* dora) { return dora->id == hai.id; });
}

}  // namespace rules
