#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/object.h"
#include "net/form.h"

namespace engine {
class Preferences;
}

namespace services {

// What the store has kept of the link that led to the installation: stage.Shared<InstallReferrer>()
class InstallReferrer : public engine::Component {
public:
    // Asks the store and tells the server. There is one attempt for the installation, at the first login with a
    // network.
    void Initialize(const std::string& generateId);

    bool IsRegistered() const;
    std::string Referrer() const;
    std::int64_t Click() const;
    std::int64_t Begin() const;
    net::Form Query() const;  // the names and values in the referrer

private:
    bool Take(std::string_view message);
    void Register(const std::string& generateId);
    engine::Preferences& Store() const;
};

}  // namespace services
