#pragma once

#include <vector>

#include "rules/mentsu.h"

namespace table {

// The melds that a seat can build with a tile: `tehai` is its concealed hand, `hai` the discard or the drawn tile.

// Runs with the discard, by kinds; with `all` every choice of physical tiles, which matters for red fives.
rules::MentsuList GetChiCombination(rules::HaiSpan tehai, rules::HaiData& hai, bool all);
rules::MentsuList GetPonCombination(rules::HaiSpan tehai, rules::HaiData& hai);
rules::MentsuList GetDaiMinKanCombination(rules::HaiSpan tehai, rules::HaiData& hai);
// In the own turn, with the drawn tile where there is one.
rules::MentsuList GetKaKanCombination(rules::HaiSpan tehai, rules::HaiData* hai, rules::MentsuSpan furo);
rules::MentsuList GetAnKanCombination(rules::HaiSpan tehai, rules::HaiData* hai, bool reached);

// The meld as it lies on the table: who gave the called tile can be seen from its place. `who`: NakiParam::who.
rules::Mentsu SetFuro(const rules::Mentsu& chosen, rules::NakiType type, rules::HaiData* called, int who);

// The kinds that may not be discarded after a call, where swap calls are forbidden: what was called, and what would
// have completed the same two tiles.
std::vector<int> GetKuikaeFixHaiIds(const rules::HaiData& hai, const rules::Mentsu& mentsu);

}  // namespace table
