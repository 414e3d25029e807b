#pragma once

#include <vector>

#include "server/call.h"
#include "wire/battle_pass.h"

// What a season of the pass gives, and for how many points.
namespace server {

inline constexpr int NormalLevels = 30, AdditionalLevels = 5;

// A pass lasts a season of online play, but counts them in its own way: January 2023 is 6.
int PassSeasonOf(const Call& call);

std::vector<wire::BattlePassMstLevelDto> PassLevels(int season);
std::vector<wire::BattlePassRewardDto> PassRewards(int season);  // by level; no other season has their ids
int PassLevelAt(int points);

}  // namespace server
