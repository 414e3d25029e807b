#pragma once

#include <algorithm>
#include <bit>
#include <cstddef>
#include <cstdint>
#include <vector>

#include "rules/hai.h"

namespace rules {

// The order of a hand: by kind, a red five after the plain ones. Drops null entries. Not stable, and its
// order among equal tiles is fixed: searches take the first tiles of a kind.
HaiList Sort(HaiSpan hai);

HaiData* Find(HaiSpan hai, int id);  // null if there is none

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

// Rounds up to a multiple of the step.
constexpr int UpperCut(int value, int step) { return value / step * step + (value % step > 0 ? step : 0); }

}  // namespace rules
