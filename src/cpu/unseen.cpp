#include "cpu/unseen.h"

#include <algorithm>

#include "rules/hai_utility.h"
#include "table/record/match_state.h"

namespace cpu {

using namespace rules;

HaiList GetUnOpenhaiList(const table::Table& hand, const table::PlayerBase& player) {
    HaiList unseen = hand.GetYamaHaiAll();
    for (const table::PlayerBase* other : hand.AllPlayer())
        if (other != &player) unseen.insert(unseen.end(), other->teHai.begin(), other->teHai.end());
    return RemoveHai(unseen, hand.match.doraHyoujiHaiList);
}

bool MentsuEqual(const Mentsu& a, const Mentsu& b) {
    return a.nakiType == b.nakiType && a.count == b.count && std::ranges::all_of(a.HaiList(), [&](const HaiData* hai) {
               return std::ranges::any_of(b.HaiList(), [&](const HaiData* other) { return Equal(hai, other); });
           });
}

}  // namespace cpu
