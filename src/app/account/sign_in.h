#pragma once

#include "engine/object.h"
#include "net/question.h"
#include "wire/account.h"

namespace app {

// Gets the player an account: stage.Shared<SignIn>()
// One whom the server does not know is asked first: the id may be good on another server, and a new one takes its
// place.
class SignIn : public engine::Component {
protected:
    void OnCreated() override;

private:
    using Done = net::Question::Done;
    void RegisterOrLogIn(const Done& done);
    void Register(const Done& done);
    bool Take(const std::optional<wire::UserJson>& reply);
    engine::Routine OfferNewAccount();

    engine::Started offering;
    bool isUnknown = false;
};

}  // namespace app
