#pragma once

namespace engine {
class Actor;
}
namespace table {
class Game;
struct MatchState;
}  // namespace table

// Around a watched hand. The replay itself is the match, with recorded answers.
namespace replays {

// From the table to the channel.
void Tv(table::Game& game);
void TvTabOnline(table::Game& game);

// A hand that was chosen in the channel leads back there, at its end and from the home button.
void LeadBackToTv(table::Game& game);

// After an online match, its hands are a touch away.
void LeadToTvOnline(table::Game& game);

void LoadFailure(engine::Actor& by);                  // tells that a record cannot be read
void KyokuDataPrint(const table::MatchState& match);  // the running hand's record, to the log

}  // namespace replays
