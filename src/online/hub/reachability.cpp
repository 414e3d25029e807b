#include "online/hub/reachability.h"

#include <algorithm>
#include <cstdlib>
#include <iterator>
#include <sstream>
#include <vector>

#include "engine/files.h"
#include "online/hub/channel.h"

namespace online {
namespace {

struct Route {
    unsigned long metric;  // the lowest one is taken
    std::string device;
};

std::vector<std::vector<std::string>> Table(const std::string& file) {
    std::vector<std::vector<std::string>> rows;
    std::istringstream lines(engine::ReadFile(file));
    for (std::string line; std::getline(lines, line);) {
        std::istringstream fields(line);
        rows.emplace_back(std::istream_iterator<std::string>(fields), std::istream_iterator<std::string>());
    }
    return rows;
}

std::vector<Route> DefaultRoutes(const std::string& root) {
    std::vector<Route> routes;
    // Device, target, gateway, flags, references, use, metric, mask
    for (const auto& row : Table(root + "/proc/net/route"))
        if (row.size() > 7 && row[1] == "00000000" && row[7] == "00000000")
            routes.push_back({std::strtoul(row[6].c_str(), nullptr, 10), row[0]});
    // Target, its length, source, its length, gateway, metric, references, use, flags, device
    for (const auto& row : Table(root + "/proc/net/ipv6_route"))
        if (row.size() > 9 && row[1] == "00" && row[9] != "lo")
            routes.push_back({std::strtoul(row[5].c_str(), nullptr, 16), row[9]});
    std::ranges::sort(routes, {}, &Route::metric);
    return routes;
}

}  // namespace

NetworkReachability ReachabilityOf(const std::string& host, const std::string& root) {
    using enum NetworkReachability;
    if (IsThisMachine(host)) return LocalNetwork;
    for (const Route& route : DefaultRoutes(root)) {
        const std::string device = root + "/sys/class/net/" + route.device;
        const std::string state = engine::ReadFile(device + "/operstate");  // tunnels don't know theirs
        if (!state.starts_with("up") && !state.starts_with("unknown")) continue;
        const bool mobile = engine::ReadFile(device + "/uevent").find("DEVTYPE=wwan") != std::string::npos;
        return mobile ? MobileData : LocalNetwork;
    }
    return NotReachable;
}

}  // namespace online
