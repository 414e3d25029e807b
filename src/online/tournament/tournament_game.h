#pragma once

#include <optional>

#include "engine/object.h"

namespace data {
struct Store;
}

// A tournament game is a local match between two posts: its entry and its result.
namespace online {

// From the tournament's screen to the table, if the player has something to enter with. A state must be held.
engine::Routine GetsureiKaiPlay(engine::Actor& screen, bool tofuMode);

struct TournamentGame {
    int eventId = 0;
    bool tofuMode = true;
};
std::optional<TournamentGame> SavedTournamentGame(const data::Store& store);  // left half-way
// Until its end the game counts as a last place; the table corrects that.
void CountLastPlace(data::Store& store, const TournamentGame& game);

// Begins the game that a lost reply or a closed window has kept from its entry. False: there is none.
engine::Task<bool> PlayKeptEntry(engine::Actor& screen);

void PlugTournamentResults(engine::Stage& stage);

}  // namespace online
