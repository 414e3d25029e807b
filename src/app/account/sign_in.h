#pragma once

#include "engine/object.h"
#include "wire/account.h"

namespace app {

// Gets the player an account at the start: stage.Shared<SignIn>()
// A player who could not be registered is, once the title hears from the server. One whom the server does not know is
// asked first: the id may be good on another server, and a new one takes its place.
class SignIn : public engine::Component {
public:
    void UserRegisterOrLogin();

protected:
    void OnCreated() override;

private:
    void Register(std::function<void(bool)> result = {});
    bool Take(const std::optional<wire::UserJson>& reply);
    engine::Routine OfferNewAccount();

    bool registering = false;
};

}  // namespace app
