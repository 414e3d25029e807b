#pragma once

#include <vector>

#include "engine/routine.h"
#include "wire/hub_records.h"

namespace engine {
class Stage;
}

// From a waiting room to its table, or out of it: the same on the home and in the waiting game.
namespace online {

inline constexpr double MatchingEndWait = 2;       // seconds from a full table to its scene
inline constexpr double MatchingEndWaitForce = 3;  // from the first action, if no full table was told of

int SeatsTaken(engine::Stage& stage, const std::vector<wire::RoomMember>& members);  // with a friend room's computers
bool IsTableFull(engine::Stage& stage, const std::vector<wire::RoomMember>& members);

void GameSetUp(engine::Stage& stage);  // books that a match begins
// Keeps the way back, and changes to the table.
void GameStart(engine::Stage& stage, const std::vector<wire::RoomMember>& members);

// Ends in any case, after ten seconds at most. False: the hub may still count on the player.
engine::Task<bool> LeaveRoom(engine::Stage& stage);
void ForgetRoom(engine::Stage& stage);  // and whatever else is left of the last match or search

}  // namespace online
