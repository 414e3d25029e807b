#include "rules/special_forms.h"

#include <algorithm>
#include <bitset>

namespace rules {

using Counts = std::array<unsigned char, HaiKindLength>;

static Counts CountKinds(const HaiList& haiList) {
    Counts counts{};
    for (const HaiData* hai : haiList) counts[std::size_t(hai->id)]++;
    return counts;
}

static HaiList OfKind(const HaiList& haiList, int id) {
    HaiList found;
    std::ranges::copy_if(haiList, std::back_inserter(found), [id](const HaiData* hai) { return hai->id == id; });
    return found;
}

namespace chitoitsu {

int GetShanten(const HaiList& haiList) {
    int kinds = 0, pairs = 0;
    for (const int count : CountKinds(haiList)) {
        kinds += count > 0;
        pairs += count > 1;
    }
    // Seven different kinds are needed, too: four of a kind are not two pairs.
    return 6 - pairs + std::max(0, 7 - kinds);
}

HaiList GetReachMoveAble(const HaiList& haiList) {
    const Counts counts = CountKinds(haiList);
    for (std::size_t id = 0; id < counts.size(); id++) {
        if (counts[id] < 3) continue;
        HaiList triplet = OfKind(haiList, int(id));
        triplet.resize(3);
        return triplet;
    }
    HaiList singles;
    for (HaiData* hai : haiList)
        if (counts[std::size_t(hai->id)] == 1) singles.push_back(hai);
    return singles;
}

HaiList GetMachiList(const HaiList& haiList) {
    if (haiList.size() != 13 || GetShanten(haiList) != 0) return {};
    return GetReachMoveAble(haiList);
}

}  // namespace chitoitsu

namespace kokushimuso {

int GetShanten(const HaiList& haiList) {
    const Counts counts = CountKinds(haiList);
    int missing = 13;
    bool pair = false;
    for (const int id : Kokushi_IDs) {
        missing -= counts[std::size_t(id)] > 0;
        pair |= counts[std::size_t(id)] > 1;
    }
    return missing - pair;
}

HaiList GetReachMoveAble(const HaiList& haiList) {
    std::bitset<HaiKindLength> have;
    HaiList extra;
    for (HaiData* hai : haiList) {
        if (IsYaochu(*hai) && !have[std::size_t(hai->id)])
            have.set(std::size_t(hai->id));
        else
            extra.push_back(hai);
    }
    // A pair is held and one kind is missing: only the other tile may go.
    if (extra.size() == 2)
        for (HaiData* hai : extra)
            if (!IsYaochu(*hai)) return {hai};

    HaiList result;
    for (HaiData* hai : extra) {
        if (std::ranges::find(result, hai) != result.end()) continue;
        result.push_back(hai);
        for (HaiData* same : OfKind(haiList, hai->id))
            if (same != hai) result.push_back(same);
    }
    return result;
}

HaiList GetMachiList(const HaiList& haiList, const ModelTiles& models) {
    HaiList winning;
    HaiList complete = haiList;
    complete.push_back(nullptr);
    for (const int id : Kokushi_IDs) {
        complete.back() = models[id];
        if (GetShanten(complete) == -1) winning.push_back(models[id]);
    }
    return winning;
}

}  // namespace kokushimuso

}  // namespace rules
