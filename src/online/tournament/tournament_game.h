#pragma once

#include "engine/object.h"

// A tournament game is a local match between two posts: its entry and its result.
namespace online {

// From the tournament's screen to the table, if the player has something to enter with. A state must be held.
engine::Routine GetsureiKaiPlay(engine::Actor& screen, bool tofuMode);

// Begins the game that a lost reply or a closed window has kept from its entry. False: there is none.
engine::Task<bool> PlayKeptEntry(engine::Actor& screen, bool stateIsNew);

void PlugTournamentResults(engine::Stage& stage);

}  // namespace online
