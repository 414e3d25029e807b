#pragma once

#include <deque>
#include <functional>
#include <optional>
#include <string_view>

#include "table/record/reproduction.h"
#include "wire/hub_records.h"

namespace server {

// A person's place at a table: what they have sent, and the time that they have left.
class Chair {
public:
    using Action = table::ReproductionAction;
    using Fits = std::function<bool(const Action&)>;

    Chair(int seat, wire::LifeTimeSetting times);

    const wire::GameStatus& Status() const { return status; }
    void SetConnectType(wire::ConnectType type, std::chrono::local_seconds now);

    // Keeps an action until its question comes. False: it is none, or not this seat's.
    bool Receive(std::string_view command);
    // The first that answers the question at this step of the hand.
    std::optional<Action> Take(int paifuIndex, const Fits& fits);
    // What was chosen but not yet committed.
    std::optional<Action> Proposal(int paifuIndex, const Fits& fits) const;
    bool HasChosenAgain() const { return chosenAgain; }  // since the first proposal at the same step
    void NewHand();

    // A decision: its time begins, passes and is over, in one of three ways.
    void BeginTurn();
    void Spend(float seconds);
    bool TimeIsUp() const;
    bool Absent() const;  // not worth waiting for
    enum class End { Answered, TimeOut, Absent };
    void EndTurn(End end);

private:
    int seat;
    wire::LifeTimeSetting times;
    wire::GameStatus status;
    float overdue = 0;
    std::deque<Action> inbox;
    std::optional<Action> proposal;
    bool chosenAgain = false;
};

}  // namespace server
