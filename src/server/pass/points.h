#pragma once

#include "server/call.h"
#include "wire/battle_pass.h"

// The season pass of call.player, in the running season.
namespace server {

wire::BattlePassSeasonUserDataDto PassStateOf(Call& call);

// Exactly so many, and the game is not told of them as a gain: the reply of whoever credits them carries the state.
wire::BattlePassSeasonUserDataDto AddPassPoints(Call& call, int points);

}  // namespace server
