#include "debug/deep_search.h"

#include <algorithm>

#include "rules/hai_utility.h"

namespace debug {

using namespace rules;

MentsuSearchResult::MentsuSearchResult(MentsuList groups, HaiList left)
    : mentsuList(std::move(groups)), amari(std::move(left)) {
    std::ranges::sort(mentsuList, {}, [](const Mentsu& group) { return group.identifierHai->id; });
}

std::string MentsuSearchResult::Normalize() const {
    std::string text;
    for (const Mentsu& group : mentsuList) {
        for (const HaiData* hai : group.HaiList()) text += std::to_string(hai->id);
        text += '/';
    }
    return text;
}

void DeepMentsuCombination(const HaiList& haiList, const MentsuList& kotsuList, const MentsuList& shuntsuList,
                           const MentsuList& mentsuRoot, DeepMentsuSearch& found) {
    bool deeper = false;
    for (const bool runs : {false, true}) {
        MentsuList candidates = runs ? shuntsuList : kotsuList;
        for (std::size_t i = 0; i < candidates.size() && mentsuRoot.size() <= 3;) {
            MentsuList others = candidates;
            others.erase(others.begin() + std::ptrdiff_t(i));
            const HaiList rest = RemoveHai(haiList, candidates[i].HaiList());
            if (rest.size() + candidates[i].count != haiList.size()) {
                candidates = std::move(others);
                continue;
            }
            MentsuList chosen = mentsuRoot;
            chosen.push_back(candidates[i++]);
            DeepMentsuCombination(rest, runs ? kotsuList : others, runs ? others : shuntsuList, chosen, found);
            deeper = true;
        }
    }
    if (deeper) return;
    found.maxMentsuCount = std::max(found.maxMentsuCount, int(mentsuRoot.size()));
    if (int(mentsuRoot.size()) < found.maxMentsuCount - 1) return;
    MentsuSearchResult result(mentsuRoot, haiList);
    if (found.normalizeList.insert(result.Normalize()).second) found.mentsuSave.push_back(std::move(result));
}

MentsuCombinationList GetAllMentsuPaturnNew(const Koritsu& split) {
    const HaiList kaburi(split.rest.begin(), split.rest.end());
    DeepMentsuSearch melds;
    DeepMentsuCombination(kaburi, Kotsu::Find(kaburi), Shuntsu::FindAll(kaburi), {}, melds);
    MentsuCombinationList all;
    for (const MentsuSearchResult& first : melds.mentsuSave) {
        DeepMentsuSearch partial;
        DeepMentsuCombination(first.amari, Toitsu::Find(first.amari), Tatsu::Find(first.amari), {}, partial);
        for (const MentsuSearchResult& second : partial.mentsuSave) {
            MentsuCombination& one = all.emplace_back(split);
            for (const Mentsu& meld : first.mentsuList) one.mentsuList.push_back(meld);
            for (const Mentsu& group : second.mentsuList) one.mentsuKouhoList.push_back(group);
            for (HaiData* hai : second.amari) one.amari.push_back(hai);
        }
    }
    return all;
}

}  // namespace debug
