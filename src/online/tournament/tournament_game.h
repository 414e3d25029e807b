#pragma once

#include "engine/object.h"

// A tournament game is a local match between two posts: its entry and its result.
namespace online {

// From the tournament's screen to the table, if the player has something to enter with. A state must be held.
engine::Routine GetsureiKaiPlay(engine::Actor& screen, bool tofuMode);

void PlugTournamentResults(engine::Stage& stage);

}  // namespace online
