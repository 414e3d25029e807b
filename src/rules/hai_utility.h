#pragma once

#include <algorithm>
#include <bit>
#include <cstddef>
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "rules/hai.h"

namespace rules {

// The order of a hand: by kind, a red five after the plain ones. Drops null entries. Not stable, and its
// order among equal tiles is fixed: searches take the first tiles of a kind.
HaiList Sort(HaiSpan hai);

// Below 0 if the first comes first.
inline int HaiData_SortByID(const HaiData& a, const HaiData& b) { return a.id - b.id; }
inline int HaiData_SortByNumber(const HaiData& a, const HaiData& b) { return a.number - b.number; }

HaiData* Find(HaiSpan hai, int id);     // null if there is none
HaiList FindList(HaiSpan hai, int id);  // in the order of a hand

inline void AddOnce(HaiList& list, HaiData* hai) {
    if (std::ranges::find(list, hai) == list.end()) list.push_back(hai);
}

// Groups of exactly `size` tiles of one kind; a tile is in one group at most.
std::vector<HaiList> FindDoshuHaiList(HaiSpan hai, std::size_t size);
// Every choice of `size` tiles of one kind.
std::vector<HaiList> FindDoshuHaiListAll(HaiSpan hai, std::size_t size);

// Removes these physical tiles, whichever objects carry them.
HaiList RemoveHai(HaiSpan hai, HaiSpan removed);
inline HaiList RemoveHai(HaiSpan hai, HaiData* removed) { return RemoveHai(hai, HaiSpan(&removed, 1)); }

IDCount CreateIDCount(HaiSpan hai);
std::array<HaiList, HaiKindLength> CreateIDArray(HaiSpan hai);
std::vector<int> CreateOriginalIDCount(HaiSpan hai, int haiAllCount);  // the last place is that of the model tiles
std::string HaiListNormalize(HaiSpan hai, bool original = false);      // their kinds, or the very tiles, as a key

// The kinds that a hand holds at least once, twice, ... five times, as bits by id. Quicker than counts.
struct Kinds {
    std::uint64_t atLeast[6]{};

    explicit Kinds(HaiSpan hai);
    bool Has(int copies, const HaiData& hai) const { return atLeast[copies] >> hai.id & 1; }
    int Count(int copies, std::uint64_t among = ~std::uint64_t(0)) const {
        return std::popcount(atLeast[copies] & among);
    }
};

// Every choice of `count` elements, in order of position.
template <class T>
std::vector<std::vector<T>> Comb(const std::vector<T>& items, std::size_t count) {
    std::vector<std::vector<T>> result;
    std::vector<T> chosen;
    auto choose = [&](auto& self, std::size_t from) -> void {
        if (chosen.size() == count) {
            result.push_back(chosen);
            return;
        }
        for (std::size_t i = from; i < items.size(); i++) {
            chosen.push_back(items[i]);
            self(self, i + 1);
            chosen.pop_back();
        }
    };
    choose(choose, 0);
    return result;
}

template <class T>
std::vector<T> Before(std::vector<T> items, T first) {
    items.insert(items.begin(), std::move(first));
    return items;
}

// Every order of `count` elements, or of all, by the position of the first.
template <class T>
std::vector<std::vector<T>> Perm(const std::vector<T>& items, std::optional<std::size_t> count = {}) {
    const std::size_t length = count.value_or(items.size());
    if (length == 0) return {{}};
    std::vector<std::vector<T>> result;
    for (std::size_t i = 0; i < items.size(); i++) {
        std::vector<T> others = items;
        others.erase(others.begin() + std::ptrdiff_t(i));
        for (std::vector<T>& rest : Perm(others, length - 1)) result.push_back(Before(std::move(rest), items[i]));
    }
    return result;
}

// Rounds up to a multiple of the step.
constexpr int UpperCut(int value, int step) { return value / step * step + (value % step > 0 ? step : 0); }

}  // namespace rules
