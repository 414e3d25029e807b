#pragma once

#include <functional>
#include <memory>
#include <string_view>

#include "engine/routine.h"
#include "table/flow/mahjong_manager.h"

namespace table {

// Plays hand after hand until the match is over. Whoever starts a match sets the state up first: by one of its
// initialisers, or by Resume.
class MatchRunner {
public:
    MatchRunner(MatchState& match, TableServices& services, TableView& view, SeatFactory factory);
    ~MatchRunner();

    // `finished` runs once, after the last result: the match is over, or a watched hand is.
    void Start(std::function<void()> finished = {});
    bool Finished() const { return finished; }
    MahjongManager* Hand() { return hand.get(); }  // null before the first hand and after the last

    // The player leaves for good: nothing is kept. The runner can go after this.
    void Leave();
    // The running hand stops as if it had not been dealt. Another runner can then play it anew.
    void TakeBackHand();

private:
    engine::Routine Play(std::function<void()> whenFinished);
    bool PrepareNextHand();
    void ClearTable();
    void ForgetHand();
    void Stop();

    MatchState& match;
    TableServices& services;
    TableView& view;
    SeatFactory factory;
    engine::Random random;
    bool finished = false;
    std::unique_ptr<MahjongManager> hand;
    engine::Routines routines;
};

enum class Season { Running, Any };  // of the tournament that a saved match may belong to

// Sets the state up to go on with an interrupted match. Empty, or why that is impossible; the save stays as it is.
std::string_view Resume(MatchState& match, data::Store& store, std::string_view saveText,
                        Season season = Season::Running);

// No interrupted match any more.
void DeleteRestartData(MatchState& match, data::Store& store);

}  // namespace table
