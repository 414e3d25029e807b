#include "rules/special_hands.h"

#include <algorithm>

namespace rules {

namespace ChitoitsuShape {

int GetShanten(const Kinds& kinds) {
    // Four of a kind are not two pairs.
    return 6 - kinds.Count(2) + std::max(0, 7 - kinds.Count(1));
}

HaiList GetReachMoveAble(HaiSpan hai) {
    if (const MentsuList triplets = Kotsu::Find(hai); !triplets.empty()) {
        const HaiSpan tiles = triplets[0].HaiList();
        return {tiles.begin(), tiles.end()};
    }
    const Kinds kinds(hai);
    HaiList singles;
    std::ranges::copy_if(hai, std::back_inserter(singles), [&](const HaiData* t) { return !kinds.Has(2, *t); });
    return singles;
}

MachiList GetMachiList(HaiSpan hai) {
    const Kinds kinds(hai);
    if (GetShanten(kinds) != 0) return {};
    const auto single = std::ranges::find_if(hai, [&](const HaiData* t) { return !kinds.Has(2, *t); });
    return {{.machiType = MachiType::Tanki, .hai = HaiSpan(single, 1), .machiMentsu = {}}};
}

}  // namespace ChitoitsuShape

namespace KokushimusoShape {

static constexpr std::uint64_t orphans = [] {
    std::uint64_t kinds = 0;
    for (const int id : Kokushi_IDs) kinds |= std::uint64_t(1) << id;
    return kinds;
}();

int GetShanten(const Kinds& kinds) { return 13 - kinds.Count(1, orphans) - (kinds.Count(2, orphans) > 0); }

HaiList GetReachMoveAble(HaiSpan hai) {
    // The hand without one tile of each kind that the form needs.
    HaiList surplus(hai.begin(), hai.end());
    for (const int id : Kokushi_IDs) {
        const auto found = std::ranges::find(surplus, id, &HaiData::id);
        if (found != surplus.end()) surplus.erase(found);
    }
    // Twelve kinds and a pair: only the tile that is neither may go.
    if (surplus.size() == 2)
        for (HaiData* t : surplus)
            if (!IsYaochu(*t)) return {t};
    HaiList result;
    for (HaiData* t : surplus) {
        AddOnce(result, t);
        for (HaiData* other : hai)
            if (other->id == t->id) AddOnce(result, other);
    }
    return result;
}

MachiList GetMachiList(const ModelTiles& models, HaiSpan hai) {
    const Kinds kinds(hai);
    if (GetShanten(kinds) != 0) return {};
    // With all thirteen kinds in the hand any of them wins.
    const bool any = kinds.Count(1, orphans) == 13;
    MachiInfo wait{.machiType = MachiType::kokushiMusoMachi, .hai = {}, .machiMentsu = {}};
    for (const int id : Kokushi_IDs)
        if (any || !kinds.Has(1, *models[id])) wait.hai.push_back(models[id]);
    return {wait};
}

}  // namespace KokushimusoShape

}  // namespace rules
