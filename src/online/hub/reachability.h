#pragma once

#include <string>

#include "online/online_log.h"

namespace online {

// Over which kind of network this machine now reaches the host, by its default route. Itself it always reaches.
// `root` holds the system's proc and sys.
NetworkReachability ReachabilityOf(const std::string& host, const std::string& root = "");

}  // namespace online
