#pragma once

#include <functional>

#include "engine/object.h"
#include "engine/routine.h"

namespace net {

// What the game has to learn from the server. An answer is held. Until there is one, the question is asked again: at
// once when somebody needs the answer, soon when the server has answered anything else, and now and then.
//
//     net::Question season{*this, [this](auto done) { LoadSeason(done); }};
//     ...
//     season.Ask();                                                  // may have changed since the last visit
//     if (!co_await season.Answer()) co_return TellFailure();        // for somebody who waits for it
//     co_await Until([this] { return season.IsAnswered(); });        // for whatever follows by itself
class Question {
public:
    using Done = std::function<void(bool answered)>;
    // `asking` sends a request and tells how it went. The question is asked for as long as its owner is there.
    Question(engine::Actor& of, std::function<void(Done)> asking) : owner(of), asking(std::move(asking)) {}
    Question(const Question&) = delete;

    void Ask();  // anew; where a request is under way, its answer will do
    bool IsAnswered() const { return answered; }
    engine::Task<bool> Answer();  // false: a request has just failed

private:
    engine::Routine Pursue();

    engine::Actor& owner;
    std::function<void(Done)> asking;
    engine::Started pursuing;
    int attempts = 0;
    bool answered = false, wanted = false;
};

}  // namespace net
