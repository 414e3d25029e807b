#include "rules/special_hands.h"

#include <algorithm>
#include <utility>

#include "rules/hai_utility.h"

namespace rules {

namespace ChitoitsuShape {

int GetShanten(HaiSpan hai) {
    int kinds = 0, pairs = 0;
    for (const int count : CreateIDCount(hai)) {
        kinds += count > 0;
        pairs += count > 1;
    }
    // Four of a kind are not two pairs.
    return 6 - pairs + std::max(0, 7 - kinds);
}

HaiList GetReachMoveAble(HaiSpan hai) {
    if (const MentsuList triplets = Kotsu::Find(hai); !triplets.empty()) {
        const HaiSpan tiles = triplets[0].HaiList();
        return {tiles.begin(), tiles.end()};
    }
    const IDCount count = CreateIDCount(hai);
    HaiList singles;
    std::ranges::copy_if(hai, std::back_inserter(singles), [&](const HaiData* t) { return count[std::size_t(t->id)] == 1; });
    return singles;
}

MachiList GetMachiList(HaiSpan hai) {
    if (GetShanten(hai) != 0) return {};
    const IDCount count = CreateIDCount(hai);
    const auto single = std::ranges::find_if(hai, [&](const HaiData* t) { return count[std::size_t(t->id)] == 1; });
    return {{.machiType = MachiType::Tanki, .hai = HaiSpan(single, 1), .machiMentsu = {}}};
}

bool IsMatch(const MentsuComp& comp) {
    std::array<bool, HaiKindLength> seen{};
    for (const Mentsu& pair : comp.ToitsuList())
        if (std::exchange(seen[std::size_t(pair.identifierHai->id)], true)) return false;
    return comp.ToitsuCount() == 7;
}

}  // namespace ChitoitsuShape

namespace KokushimusoShape {

// The hand without one tile of each kind that the form needs.
static HaiList Surplus(HaiSpan hai) {
    HaiList surplus(hai.begin(), hai.end());
    for (const int id : Kokushi_IDs) {
        const auto found = std::ranges::find(surplus, id, &HaiData::id);
        if (found != surplus.end()) surplus.erase(found);
    }
    return surplus;
}

int GetShanten(HaiSpan hai) {
    const IDCount count = CreateIDCount(hai);
    int missing = 13;
    bool pair = false;
    for (const int id : Kokushi_IDs) {
        missing -= count[std::size_t(id)] > 0;
        pair |= count[std::size_t(id)] > 1;
    }
    return missing - pair;
}

HaiList GetReachMoveAble(HaiSpan hai) {
    const HaiList surplus = Surplus(hai);
    // Twelve kinds and a pair: only the tile that is neither may go.
    if (surplus.size() == 2)
        for (HaiData* t : surplus)
            if (!IsYaochu(*t)) return {t};
    HaiList result;
    auto add = [&](HaiData* t) {
        if (std::ranges::find(result, t) == result.end()) result.push_back(t);
    };
    for (HaiData* t : surplus) {
        add(t);
        for (HaiData* other : hai)
            if (other->id == t->id) add(other);
    }
    return result;
}

MachiList GetMachiList(const ModelTiles& models, HaiSpan hai) {
    MachiInfo wait{.machiType = MachiType::kokushiMusoMachi, .hai = {}, .machiMentsu = {}};
    HaiList complete(hai.begin(), hai.end());
    for (const int id : Kokushi_IDs) {
        complete.push_back(models[id]);
        if (GetShanten(complete) == -1) wait.hai.push_back(models[id]);
        complete.pop_back();
    }
    if (wait.hai.empty()) return {};
    return {wait};
}

std::optional<MentsuComp> GetMentsuComp(HaiSpan hai, HaiData* last) {
    const HaiList surplus = Surplus(hai);
    if (surplus.size() != 1 || !IsYaochu(*surplus[0])) return {};
    for (HaiData* other : hai)
        if (other != surplus[0] && other->id == surplus[0]->id) {
            const Mentsu pair = Toitsu::Make(surplus[0], other);
            return MentsuComp({&pair, 1}, last);
        }
    return {};
}

}  // namespace KokushimusoShape

}  // namespace rules
