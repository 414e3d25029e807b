#pragma once

#include <chrono>

#include "data/match_kind.h"
#include "server/call.h"
#include "wire/rewards.h"

// All that call.player has.
namespace server {

using wire::RewardType;

void Grant(Call& call, RewardType type, int amount);  // any kind; refuses a number that is none

// Coins, pieces, tickets, icon points and title points.
int BalanceOf(Call& call, RewardType type);
int Spend(Call& call, RewardType type, int amount);  // returns the new balance; refuses if there is too little

bool Owns(Call& call, RewardType iconOrDegree, int id);
std::chrono::seconds TimeLeft(Call& call, RewardType timeTicket);
inline bool Runs(Call& call, RewardType timeTicket) { return TimeLeft(call, timeTicket).count() > 0; }

bool IsMember(Call& call, data::GameType type);
void MembershipRewardsAreTold(Call& call);

// What the season pass alone gives; the shops list them once they are owned.
inline constexpr int PassIcons[] = {29, 30, 31}, PassDegrees[] = {6, 12, 18, 24};

// How much more a member earns in pass points, in per cent.
inline constexpr int MemberPointBonus = 50;
inline constexpr int RpUpRate = 2;  // while that ticket runs

}  // namespace server
