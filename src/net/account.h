#pragma once

#include "net/question.h"

namespace net {

// The player's account, as the server knows it in this run of the game: stage.Shared<Account>()
class Account : public engine::Component {
public:
    // Registers a newcomer and logs in everybody else. The application brings it.
    std::function<void(Question::Done)> signIn = [](const Question::Done& done) { done(false); };
    Question question{*this, [this](Question::Done done) { signIn(std::move(done)); }};
};

}  // namespace net
