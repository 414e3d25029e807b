#include "rules/hai_utility.h"

#include <algorithm>
#include <utility>

namespace rules {

HaiList Sort(HaiSpan hai) {
    HaiList sorted;
    sorted.reserve(hai.size() + 1);
    std::ranges::copy_if(hai, std::back_inserter(sorted), [](const HaiData* t) { return t != nullptr; });
    auto key = [](const HaiData* t) { return 2 * t->id + t->isAka; };
    for (std::size_t i = 0; i + 1 < sorted.size(); i++)
        for (std::size_t j = i + 1; j < sorted.size(); j++)
            if (key(sorted[j]) < key(sorted[i])) std::swap(sorted[i], sorted[j]);
    return sorted;
}

HaiData* Find(HaiSpan hai, int id) {
    const auto found = std::ranges::find_if(hai, [id](const HaiData* t) { return t && t->id == id; });
    return found == hai.end() ? nullptr : *found;
}

HaiList FindList(HaiSpan hai, int id) {
    HaiList found;
    std::ranges::copy_if(hai, std::back_inserter(found), [id](const HaiData* t) { return t && t->id == id; });
    return Sort(found);
}

std::vector<HaiList> FindDoshuHaiList(HaiSpan hai, std::size_t size) {
    std::vector<HaiList> groups;
    HaiList rest = Sort(hai);
    while (!rest.empty()) {
        // The first tile goes with the last ones of its kind.
        HaiList group{rest.front()};
        for (std::size_t i = rest.size() - 1; i > 0 && group.size() < size; i--) {
            if (rest[i]->id != rest.front()->id) continue;
            group.push_back(rest[i]);
            rest.erase(rest.begin() + std::ptrdiff_t(i));
        }
        rest.erase(rest.begin());
        if (size > 1 && group.size() == size) groups.push_back(std::move(group));
    }
    return groups;
}

std::vector<HaiList> FindDoshuHaiListAll(HaiSpan hai, std::size_t size) {
    std::array<HaiList, HaiKindLength> kinds;
    for (HaiData* t : hai) kinds[std::size_t(t->id)].push_back(t);
    std::vector<HaiList> groups;
    for (const HaiList& kind : kinds)
        if (kind.size() >= size && !kind.empty()) std::ranges::move(Comb(kind, size), std::back_inserter(groups));
    return groups;
}

HaiList RemoveHai(HaiSpan hai, HaiSpan removed) {
    HaiList rest(hai.begin(), hai.end());
    for (const HaiData* r : removed) {
        const auto found = std::ranges::find_if(rest, [r](const HaiData* t) { return Equal(t, r); });
        if (found != rest.end()) rest.erase(found);
    }
    return rest;
}

IDCount CreateIDCount(HaiSpan hai) {
    IDCount count{};
    for (const HaiData* t : hai) count[std::size_t(t->id)]++;
    return count;
}

std::string HaiListNormalize(HaiSpan hai, bool byOriginalID) {
    std::string key;
    for (const HaiData* t : hai) key += std::to_string(byOriginalID ? t->originalID : t->id);
    return key;
}

}  // namespace rules
