#pragma once

#include <array>
#include <deque>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "rules/hai.h"

// Two short codes for the shape of a hand, and the tables that can be made with them. Play reads none of it.
namespace debug {

// Tiles that belong to no match.
class LooseHand {
public:
    LooseHand() = default;
    LooseHand(LooseHand&&) noexcept = default;
    LooseHand& operator=(LooseHand&&) noexcept = default;

    // False where no hand can hold that: more than four of a kind, more than fourteen, a kind beyond the 34.
    [[nodiscard]] bool Add(int kind, int copies);
    const rules::HaiList& Tiles() const { return list; }

private:
    std::deque<rules::HaiData> tiles;
    rules::HaiList list;
};

// The count of each kind in the sorted hand, with a 0 between kinds that are no neighbours: 123m55m is "11102".
std::string TeHaiToIndex(rules::HaiSpan haiList);
std::optional<LooseHand> IndexToTeHai(std::string_view indexString);  // some hand of that shape
// A digit for each kind of characters.
std::optional<LooseHand> CountsToTeHai(std::string_view line);

// By HaiType: the counts from its lowest number to its highest. Empty where the hand has none.
std::array<std::string, 5> TehaiKeyVert(rules::HaiSpan allHai);

class IndexDictionary {
public:
    struct IndexDictionaryOutPut {
        std::vector<std::vector<std::vector<int>>> mentsuData;  // splits, their groups, the tiles' places in the suit
    };

    // Lines of "index,shanten", each with its line feed. Stops at one that is malformed or there twice.
    void Initialize(std::string_view text);
    bool Initialized() const { return initialized; }
    const std::map<std::string, int>& Dict() const { return dict; }
    std::map<std::string, IndexDictionaryOutPut> outPutDict;  // by suit key; nothing fills it yet

private:
    std::map<std::string, int> dict;
    bool initialized = false;
};

}  // namespace debug
