#pragma once

#include "engine/object.h"

// A tournament game is a local match between two posts: its entry and its result.
namespace online {

// From the tournament's screen to the table, if the player has something to enter with. A state must be held.
engine::Routine GetsureiKaiPlay(engine::Actor& screen, bool tofuMode);

// Where a lost reply or a closed window has come between an entry and its game, to that. False: there is nothing to
// play.
engine::Task<bool> PlayKeptEntry(engine::Actor& screen);

void PlugTournamentResults(engine::Stage& stage);

}  // namespace online
