#include "rules/mentsu.h"

#include <algorithm>

#include "rules/hai_utility.h"

namespace rules {

static Mentsu MakeMentsu(MentsuType type, NakiType nakiType, bool isOpen, std::initializer_list<HaiData*> hai,
                         std::size_t identifier) {
    Mentsu m{.type = type, .nakiType = nakiType, .isOpen = isOpen, .count = (unsigned char)hai.size()};
    std::ranges::copy(hai, m.hai.begin());
    m.identifierHai = m.hai[identifier];
    return m;
}

bool IsEqual(const Mentsu& a, const Mentsu& b) {
    return std::ranges::is_permutation(a.HaiList(), b.HaiList(), {}, &HaiData::id, &HaiData::id);
}

// The physical choices of runs and partial runs, lowest kind first.
template <class Add>
static void ForEachStart(HaiSpan hai, Add add) {
    const auto kinds = CreateIDArray(hai);
    for (std::size_t i = 0; i < 30; i++)
        // The codes between the suits are never used; only a gap of two could reach across.
        if (!kinds[i].empty()) add(kinds[i], kinds[i + 1], i % 10 <= 6 ? kinds[i + 2] : HaiList{});
}

static HaiList With(HaiSpan hai, HaiData* target) {
    HaiList all(hai.begin(), hai.end());
    all.push_back(target);
    return all;
}

static MentsuList Holding(MentsuList melds, const HaiData& kind) {
    std::erase_if(melds, [&kind](const Mentsu& meld) { return !Find(meld.HaiList(), kind.id); });
    return melds;
}

namespace Shuntsu {

Mentsu Make(HaiData* a, HaiData* b, HaiData* c, bool isOpen) {
    const HaiList t = Sort(HaiList{a, b, c});
    return MakeMentsu(MentsuType::Shuntsu, isOpen ? NakiType::Chi : NakiType::AfterNakiPass, isOpen, {t[0], t[1], t[2]},
                      1);
}

MentsuList FindFull(HaiSpan hai) {
    MentsuList found;
    ForEachStart(hai, [&](const HaiList& first, const HaiList& second, const HaiList& third) {
        for (HaiData* a : first)
            for (HaiData* b : second)
                for (HaiData* c : third) found.push_back(Make(a, b, c));
    });
    return found;
}

MentsuList FindAll(HaiSpan hai) {
    const HaiList sorted = Sort(hai);
    MentsuList found;
    for (HaiData* first : sorted) {
        HaiData *second = Find(sorted, first->id + 1), *third = Find(sorted, first->id + 2);
        if (second && third) found.push_back(Make(first, second, third));
    }
    return found;
}

MentsuList FindAll(HaiSpan hai, HaiData* target) { return Holding(FindAll(With(hai, target)), *target); }

}  // namespace Shuntsu

namespace Kotsu {

Mentsu Make(HaiData* a, HaiData* b, HaiData* c, bool isOpen) {
    return MakeMentsu(MentsuType::Kotsu, isOpen ? NakiType::Pon : NakiType::AfterNakiPass, isOpen, {a, b, c}, 0);
}

MentsuList Find(HaiSpan hai, bool all) {
    MentsuList found;
    for (const HaiList& t : all ? FindDoshuHaiListAll(hai, 3) : FindDoshuHaiList(hai, 3))
        found.push_back(Make(t[0], t[1], t[2]));
    return found;
}

MentsuList Find(HaiSpan hai, HaiData* target) { return Holding(Find(With(hai, target)), *target); }

}  // namespace Kotsu

namespace Kantsu {

Mentsu Make(HaiData* a, HaiData* b, HaiData* c, HaiData* d, NakiType nakiType) {
    return MakeMentsu(MentsuType::Kantsu, nakiType, nakiType != NakiType::AnKan, {a, b, c, d}, 0);
}

MentsuList Find(HaiSpan hai) {
    MentsuList found;
    for (const HaiList& t : FindDoshuHaiList(hai, 4)) found.push_back(Make(t[0], t[1], t[2], t[3], NakiType::AnKan));
    return found;
}

MentsuList Find(HaiSpan hai, HaiData* target) { return Holding(Find(With(hai, target)), *target); }

Mentsu ToKotsu(const Mentsu& quad) { return Kotsu::Make(quad.hai[0], quad.hai[1], quad.hai[2]); }

}  // namespace Kantsu

namespace Toitsu {

Mentsu Make(HaiData* a, HaiData* b) {
    return MakeMentsu(MentsuType::Toitsu, NakiType::AfterNakiPass, false, {a, b}, 0);
}

MentsuList Find(HaiSpan hai, bool all) {
    MentsuList found;
    for (const HaiList& t : all ? FindDoshuHaiListAll(hai, 2) : FindDoshuHaiList(hai, 2))
        found.push_back(Make(t[0], t[1]));
    return found;
}

MentsuList Find(HaiSpan hai, HaiData* target) { return Holding(Find(hai), *target); }

}  // namespace Toitsu

namespace Tatsu {

Mentsu Make(HaiData* a, HaiData* b, bool isOpen) {
    const bool swapped = 2 * b->id + b->isAka < 2 * a->id + a->isAka;
    return MakeMentsu(MentsuType::Tatsu, NakiType::Chi, isOpen, {swapped ? b : a, swapped ? a : b}, 1);
}

MentsuList Find(HaiSpan hai) {
    MentsuList found;
    const HaiList sorted = Sort(hai);
    for (std::size_t i = 0; i < sorted.size() && sorted[i]->id < 30; i++)
        for (std::size_t j = i + 1; j < sorted.size(); j++) {
            const int distance = sorted[j]->id - sorted[i]->id;
            if (distance == 0) continue;
            if (distance <= 2 && sorted[j]->haiType == sorted[i]->haiType) found.push_back(Make(sorted[i], sorted[j]));
            break;
        }
    return found;
}

MentsuList FindAll(HaiSpan hai) {
    MentsuList found;
    ForEachStart(hai, [&](const HaiList& first, const HaiList& second, const HaiList& third) {
        for (const HaiList* other : {&second, &third})
            for (HaiData* a : first)
                for (HaiData* b : *other) found.push_back(Make(a, b));
    });
    return found;
}

}  // namespace Tatsu

}  // namespace rules
