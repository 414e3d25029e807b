#include "rules/yaku.h"

namespace rules {

std::array<unsigned, 3> NumbersBySuit(MentsuSpan melds) {
    std::array<unsigned, 3> numbers{};
    for (const Mentsu& m : melds)
        if (!IsJihai(*m.identifierHai)) numbers[std::size_t(m.identifierHai->haiType)] |= 1u << m.identifierHai->number;
    return numbers;
}

std::vector<MatchedYaku> GetMatchYaku(const Reading& r) {
    std::vector<MatchedYaku> matched = GetYakuManMatch(r);
    if (!matched.empty()) return matched;
    matched = GetSituationMatch(r);
    for (const MatchedYaku& shape : GetShapeMatch(r)) matched.push_back(shape);
    return matched;
}

}  // namespace rules
