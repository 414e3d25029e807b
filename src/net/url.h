#pragma once

#include <string>
#include <string_view>

#include "wire/api.h"

namespace net {

// Where the servers are. A domain is scheme, host and port, without a "/" at its end.
struct Url {
    struct Environment {
        std::string domain;
        bool testMode = false;
        std::string test;

        const std::string& Domain() const { return testMode ? test : domain; }
    };
    struct RoomHubURL {
        std::string prefix, suffix;  // around the number of the hub
        bool testMode = false;
        std::string test;
    };

    Environment mvc;
    RoomHubURL roomHub;
    std::string adList;  // a domain; the game's own if empty

    // Empty while its server has no address.
    std::string Address(api::Service service, std::string_view path) const;
    std::string RoomHub(int server) const;  // a host name
};

}  // namespace net
