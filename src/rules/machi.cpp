#include "rules/machi.h"

#include <algorithm>

#include "rules/debug_log.h"
#include "rules/hai_utility.h"
#include "rules/shanten.h"
#include "rules/special_hands.h"

namespace rules {

const char* GetName(MachiType type) {
    static constexpr const char* names[] = {"単騎待ち", "辺張待ち", "嵌張待ち", "両面待ち", "双碰待ち", "国士無双待ち"};
    return names[int(type)];
}

std::string MachiInfo::Print() const {
    static constexpr const char* names[] = {"Tanki", "Penchan", "Kanchan", "Ryanmen", "Shanpon", "kokushiMusoMachi"};
    std::string text = std::string(names[int(machiType)]) + "\n";
    for (const HaiData* t : hai) text += ToString(t->haiName);
    return text + "\n";
}

// Completes a ready way of splitting the hand with one tile, in every way that its shape allows.
template <class Found>
static void Complete(const ModelTiles& models, const MentsuCombination& c, Found found) {
    auto complete = [&](const Mentsu* replaced, const Mentsu& completed, HaiData* winning) {
        InlineList<Mentsu, 7> all(c.mentsuList);
        if (!completed.Is(MentsuType::Toitsu)) all.push_back(completed);
        for (const Mentsu& k : c.mentsuKouhoList)
            if (&k != replaced) all.push_back(k);
        if (completed.Is(MentsuType::Toitsu)) all.push_back(completed);
        found(MentsuComp(all, winning));
    };
    const auto& kouho = c.mentsuKouhoList;
    if (c.amari.size() == 1) {
        HaiData* winning = models[c.amari[0]->id];
        complete(nullptr, Toitsu::Make(c.amari[0], winning), winning);
    } else if (!c.amari.empty()) {
        if (debugLog) debugLog("combList [i].amari.Count" + std::to_string(c.amari.size()) + "\n\t" + c.Print());
    } else if (kouho.size() == 2) {
        for (const Mentsu& k : kouho) {
            HaiData *x = k.hai[0], *y = k.hai[1];
            auto run = [&](int id) {
                if (HaiData* winning = models[id]) complete(&k, Shuntsu::Make(x, y, winning), winning);
            };
            if (k.Is(MentsuType::Toitsu)) {
                // A pair next to a partial run is the head.
                const Mentsu& other = &k == &kouho[0] ? kouho[1] : kouho[0];
                if (other.Is(MentsuType::Toitsu)) complete(&k, Kotsu::Make(x, y, models[x->id]), models[x->id]);
            } else if (y->id - x->id == 2) {
                run(x->id + 1);
            } else {
                if (x->number > 1) run(x->id - 1);
                if (y->number < 9) run(y->id + 1);
            }
        }
    }
}

MachiList GetMachiList(const ModelTiles& models, HaiSpan hai, MentsuSpan furo, const HaiData* removed,
                       CombSearchType type) {
    HaiList hand(hai.begin(), hai.end());
    if (const auto found = std::ranges::find(hand, removed); removed && found != hand.end()) hand.erase(found);

    MachiList machi;
    auto append = [&machi](const MachiList& more) { machi.insert(machi.end(), more.begin(), more.end()); };
    if (furo.empty()) {
        if (KokushimusoShape::GetShanten(hand) == 0) append(KokushimusoShape::GetMachiList(models, hand));
        if (ChitoitsuShape::GetShanten(hand) == 0) append(ChitoitsuShape::GetMachiList(hand));
    }
    if (GetBestShanten(hand, furo) > 0) return machi;
    ForEachMentsuPaturn(hand, furo, type, 0, [&](const MentsuCombination& c) {
        if (c.GetShanten() == 0)
            Complete(models, c, [&](const MentsuComp& comp) { append(GetMentsuCompMachiList(comp)); });
        return true;
    });
    return machi;
}

MachiList GetMentsuCompMachiList(const MentsuComp& comp) {
    MachiList machi;
    HaiData* const last = comp.Last();
    auto add = [&](const Mentsu& m, MachiType type) {
        machi.push_back({.machiType = type, .hai = HaiSpan(&last, 1), .machiMentsu = m});
    };
    auto mayComplete = [last](const Mentsu& m) {
        return !m.isOpen && std::ranges::any_of(m.HaiList(), [last](const HaiData* t) { return t->id == last->id; });
    };
    for (const Mentsu& pair : comp.ToitsuList())
        if (mayComplete(pair)) add(pair, MachiType::Tanki);
    for (const Mentsu& run : comp.ShuntsuList()) {
        if (!mayComplete(run)) continue;
        const int middle = run.identifierHai->number, number = last->number;
        const bool edge = (middle == 2 && number == 3) || (middle == 8 && number == 7);
        add(run, edge ? MachiType::Penchan : middle == number ? MachiType::Kanchan : MachiType::Ryanmen);
    }
    for (const Mentsu& triplet : comp.KotsuKantsu())
        if (mayComplete(triplet)) add(triplet, MachiType::Shanpon);
    return machi;
}

// The leftovers and partial runs that a ready way of splitting 14 tiles can spare.
template <class Add>
static void Spare(const MentsuCombination& c, const IDCount& held, Add add) {
    for (HaiData* t : c.amari) {
        MentsuCombination stays = c;
        stays.amari.clear();
        for (HaiData* other : c.amari)
            if (other != t) stays.amari.push_back(other);
        if (stays.GetShanten() == 0) add(t);
    }
    if (!c.amari.empty()) return;
    // Four melds and a partial run: either tile may wait for its like, unless the hand holds all four.
    for (const Mentsu& k : c.mentsuKouhoList) {
        if (!k.Is(MentsuType::Tatsu)) continue;
        if (held[std::size_t(k.hai[0]->id)] <= 3) add(k.hai[1]);
        if (held[std::size_t(k.hai[1]->id)] <= 3) add(k.hai[0]);
    }
}

HaiList GetReachMoveAble(HaiSpan hai, MentsuSpan furo) {
    const HaiList all(hai.begin(), hai.end());
    HaiList result;
    if (furo.empty()) {
        const int kokushi = KokushimusoShape::GetShanten(hai), chitoitsu = ChitoitsuShape::GetShanten(hai);
        if (kokushi == -1) return all;
        if (kokushi == 0) return KokushimusoShape::GetReachMoveAble(hai);
        if (chitoitsu == -1) return all;
        if (chitoitsu == 0) result = ChitoitsuShape::GetReachMoveAble(hai);
    }
    auto add = [&result](HaiData* t) {
        if (std::ranges::find(result, t) == result.end()) result.push_back(t);
    };
    const int shanten = GetBestShanten(hai, furo);
    if (shanten == -1) return all;
    if (shanten == 0) {
        const IDCount held = CreateIDCount(hai);
        ForEachMentsuPaturn(hai, furo, CombSearchType::Full, 0, [&](const MentsuCombination& c) {
            Spare(c, held, add);
            return true;
        });
    }
    // Each allowed kind with all its copies.
    for (HaiData* t : hai)
        if (Find(result, t->id)) add(t);
    return result;
}

MachiInfoSet GetMachiInfoSet(const MachiList& machi) {
    MachiInfoSet byType;
    for (const MachiInfo& wait : machi) byType[std::size_t(wait.machiType)].push_back(wait);
    return byType;
}

std::vector<int> MachiIds(const MachiList& machi) {
    std::array<bool, HaiKindLength> waits{};
    for (const MachiInfo& m : machi)
        for (const HaiData* t : m.hai) waits[std::size_t(t->id)] = true;
    std::vector<int> ids;
    for (int id = 0; id < HaiKindLength; id++)
        if (waits[std::size_t(id)]) ids.push_back(id);
    return ids;
}

}  // namespace rules
