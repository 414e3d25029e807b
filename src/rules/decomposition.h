#pragma once

#include <functional>
#include <string>
#include <vector>

#include "rules/inline_list.h"
#include "rules/mentsu.h"

namespace rules {

// How thoroughly a hand is split.
enum class CombSearchType {
    Full,      // every way
    Light,     // never leaves a tile over while a group can start at it: the computer players' look-ahead
    Careless,  // a few greedy orders: debug tools only
};

// One way of splitting a hand into complete melds (called ones included), pairs and partial runs, and leftovers.
struct MentsuCombination {
    InlineList<Mentsu, 5> mentsuList;
    InlineList<Mentsu, 7> mentsuKouhoList;
    InlineList<HaiData*, 14> amari;

    int GetShanten() const;
    HaiList GetAllHai() const;
    std::string Print() const;
};

using MentsuCombinationList = std::vector<MentsuCombination>;

// The way a finished hand is read: its melds and the winning tile.
class MentsuComp {
public:
    MentsuComp() = default;
    MentsuComp(MentsuSpan mentsu, HaiData* last);

    MentsuSpan AllMentsu() const { return allMentsu; }  // in the order given
    HaiData* Last() const { return last; }

    MentsuSpan ToitsuList() const { return Typed(MentsuType::Toitsu); }
    MentsuSpan ShuntsuList() const { return Typed(MentsuType::Shuntsu); }
    MentsuSpan KotsuList() const { return Typed(MentsuType::Kotsu); }
    MentsuSpan KantsuList() const { return Typed(MentsuType::Kantsu); }
    int ToitsuCount() const { return int(ToitsuList().size()); }
    int ShuntsuCount() const { return int(ShuntsuList().size()); }
    int KotsuCount() const { return int(KotsuList().size()); }
    int KantsuCount() const { return int(KantsuList().size()); }

    const Mentsu* Janto() const { return ToitsuCount() == 1 ? ToitsuList().data() : nullptr; }
    HaiList AllHai() const;
    // The triplets, then each quad as a triplet that is as open as the quad.
    InlineList<Mentsu, 5> KotsuKantsu() const;
    std::string Print() const;

private:
    MentsuSpan Typed(MentsuType type) const;

    InlineList<Mentsu, 7> allMentsu;
    InlineList<Mentsu, 7> byType;
    HaiData* last = nullptr;
};

// Concealed groups first, then called ones; larger before smaller, then by kind.
bool SortByMentsuList(const Mentsu& a, const Mentsu& b);

// Tiles that can be placed in one way only, because nothing lies near them, need no search.
struct Koritsu : MentsuCombination {
    InlineList<HaiData*, 14> rest;  // what touches each other
};
Koritsu KoritsuMentsuSearch(HaiSpan hai);

// All ways of splitting a hand, in the order in which the search finds them: whoever compares them lets the
// first (or last) of equals win. The list of a full search can be huge; `maxShanten` keeps only the ways
// that are at least as good, in the same order, and finds them much faster.
MentsuCombinationList GetAllMentsuPaturn(HaiSpan hai, MentsuSpan furo, CombSearchType type, int maxShanten = 13);

// The same without keeping them; `visit` gets each as it is found and returns whether to go on.
using CombinationVisitor = std::function<bool(const MentsuCombination&)>;
void ForEachMentsuPattern(HaiSpan hai, MentsuSpan furo, CombSearchType type, int maxShanten,
                          const CombinationVisitor& visit);

// All complete readings of a hand with the winning tile; thirteen orphans is the only reading if it matches.
std::vector<MentsuComp> GetAllMentsuComp(HaiSpan hai, MentsuSpan furo, HaiData* last, CombSearchType type);
// The complete ones among the combinations.
std::vector<MentsuComp> CreateMentsuComp(const MentsuCombinationList& combinations, HaiData* last);

}  // namespace rules
