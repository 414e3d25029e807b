#include "cpu/shanten_down.h"

#include <algorithm>

#include "rules/hai_utility.h"
#include "rules/special_hands.h"

namespace cpu {

using namespace rules;

IDCount GetShantenDownHaiId(HaiSpan haiList) {
    IDCount reasons{};
    for (const HaiData* hai : haiList) {
        if (!IsSuit(hai->id)) {
            reasons[std::size_t(hai->id)]++;
            continue;
        }
        const int lowest = std::max(hai->number - 2, 1), highest = std::min(hai->number + 2, 9);
        for (int number = lowest; number <= highest; number++) reasons[std::size_t(hai->id - hai->number + number)]++;
    }
    return reasons;
}

IDCount GetShantenDownHaiIdChitoitsu(HaiSpan haiList) {
    IDCount reasons = CreateIDCount(haiList);
    // A kind held twice is done; a third copy has to go and make room.
    for (int& count : reasons)
        if (count == 2) count = 0;
    return reasons;
}

IDCount GetShantenDownHaiIdKokushimuso(HaiSpan haiList) {
    const IDCount counts = CreateIDCount(haiList);
    const auto held = [&](int id) { return counts[std::size_t(id)]; };
    const bool pair = std::ranges::any_of(KokushimusoShape::Kokushi_IDs, [&](int id) { return held(id) >= 2; });
    IDCount reasons{};
    for (const int id : KokushimusoShape::Kokushi_IDs) reasons[std::size_t(id)] = !pair || held(id) == 0;
    return reasons;
}

}  // namespace cpu
