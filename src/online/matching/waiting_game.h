#pragma once

#include <vector>

#include "engine/object.h"
#include "engine/signal.h"
#include "wire/hub_records.h"

namespace table {
class Game;
}

namespace online {

// A game against the computer for a player whose room still fills: stage.Shared<MatchingGameWaitController>()
// It watches the hub through any number of such games, and ends in the online match, on the home or on the title.
class MatchingGameWaitController : public engine::Component {
public:
    MatchingGameWaitController() = default;
    MatchingGameWaitController(const MatchingGameWaitController&) = delete;

    void Begin(int seatsTakenSoFar);  // and changes to the table
    void End();
    void Join(table::Game& built);  // every scene "Game"

private:
    using Members = std::vector<wire::RoomMember>;

    void Subscribe();
    void AddWays();
    bool Ignore() const { return matchingEnd || returnFlag; }
    engine::Routine UntilGameRuns() const;
    engine::Routine HandOver(Members members);
    engine::Routine ForceStart(Members members);
    engine::Routine ErrorReturn();
    engine::Routine MatchingWaitCancel();

    std::vector<engine::Subscription> subscriptions;
    engine::Weak<table::Game> game;
    engine::Value<int> seatsTaken;
    bool matchingEnd = false, returnFlag = false;
};

}  // namespace online
