#pragma once

#include <memory>
#include <string>

#include "net/transport.h"

namespace net {

struct HttpOptions {
    int connectSeconds = 10;  // nothing has been sent by then, and the player waits
    int silentSeconds = 60;
    std::string authorityFile;  // whom to trust; the system's authorities if empty
};

// HTTP and HTTPS over real sockets. Certificates are always checked. Loopback is always within reach, any other host
// while the machine has a network.
std::unique_ptr<Transport> MakeHttpTransport(HttpOptions options = {});

}  // namespace net
