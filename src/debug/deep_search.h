#pragma once

#include <set>
#include <string>
#include <vector>

#include "rules/decomposition.h"

// A slow search for melds that leaves nothing out, to hold the quick ones against.
namespace debug {

struct MentsuSearchResult {
    MentsuSearchResult(rules::MentsuList groups, rules::HaiList left);
    std::string Normalize() const;  // the same for the same kinds: "000/111213/"

    rules::MentsuList mentsuList;  // by kind
    rules::HaiList amari;
};

struct DeepMentsuSearch {
    std::vector<MentsuSearchResult> mentsuSave;  // with those that were found before the most grew
    std::set<std::string> normalizeList;
    int maxMentsuCount = 0;
};
void DeepMentsuCombination(const rules::HaiList& haiList, const rules::MentsuList& kotsuList,
                           const rules::MentsuList& shuntsuList, const rules::MentsuList& mentsuRoot,
                           DeepMentsuSearch& found);

// First the melds among the overlapping tiles, then pairs and partial runs among what they leave.
rules::MentsuCombinationList GetAllMentsuPaturnNew(const rules::Koritsu& split);

}  // namespace debug
