#pragma once

#include "rules/yaku.h"

namespace rules {

// What a reading is worth with the yaku that matched.
TensuInfo GetTensuInfo(const Reading& r, std::vector<MatchedYaku> matched);

std::vector<HanType> GetHanType(const Reading& r, const std::vector<MatchedYaku>& matched);
std::vector<FuType> GetFuType(const Reading& r, const std::vector<MatchedYaku>& matched);

// Han and fu as one discarder pays them, not yet rounded or limited.
int GetPoint(Fan winner, int hanPoint, int fuPoint);

}  // namespace rules
