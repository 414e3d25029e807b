#pragma once

#include <string>

namespace data {
struct Store;
}
namespace table {
struct MatchState;
}

namespace app {

// The interrupted match that can go on, in words: "通常対局 東風戦 東一局 現状二位". Empty if there is none; a save
// that nobody can play is dropped.
std::string InterruptedMatch(data::Store& store);

// Sets the match up to go on. False if that has become impossible.
bool RestartHalway(table::MatchState& match, data::Store& store);

// The player gives the match up, and with it the run of first places.
void NonRestartHalway(table::MatchState& match, data::Store& store);

}  // namespace app
