#include "online/hub/reachability.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "support/folder.h"

namespace online {
namespace {

void Write(const std::string& file, const std::string& text) {
    std::filesystem::create_directories(std::filesystem::path(file).parent_path());
    std::ofstream(file) << text;
}

// A machine with a cable, a Wi-Fi and a mobile modem.
struct Machine {
    Machine() {
        for (const char* device : {"eth0", "wlan0", "wwan0", "tun0"}) SetState(device, "up");
        SetState("tun0", "unknown");
        Write(root / "sys/class/net/wwan0/uevent", "DEVTYPE=wwan\nINTERFACE=wwan0\n");
        Write(root / "sys/class/net/wlan0/uevent", "DEVTYPE=wlan\nINTERFACE=wlan0\n");
    }
    void SetState(const std::string& device, const std::string& state) {
        Write(root / ("sys/class/net/" + device + "/operstate"), state + "\n");
    }
    NetworkReachability With(const std::string& routes, const std::string& routes6 = "") {
        Write(root / "proc/net/route",
              "Iface\tDestination\tGateway \tFlags\tRefCnt\tUse\tMetric\tMask\t\tMTU\tWindow\tIRTT\n" + routes);
        Write(root / "proc/net/ipv6_route", routes6);
        return ReachabilityOf("hub1.example.org", root / "");
    }
    TestFolder root;
};

std::string Default(const std::string& device, int metric) {
    return device + "\t00000000\t0102000A\t0003\t0\t0\t" + std::to_string(metric) + "\t00000000\t0\t0\t0\n";
}
std::string Default6(const std::string& device, const std::string& metric) {
    const std::string none(32, '0');
    return none + " 00 " + none + " 00 fe800000000000000000000000000001 " + metric + " 00000001 00000000 00000003 " +
           device + "\n";
}

TEST(Reachability, IsThatOfTheDefaultRoute) {
    using enum NetworkReachability;
    const std::string ownNet = "eth0\t0002000A\t00000000\t0001\t0\t0\t100\t00FFFFFF\t0\t0\t0\n";
    Machine machine;
    EXPECT_EQ(machine.With(""), NotReachable);
    EXPECT_EQ(machine.With(ownNet), NotReachable);
    EXPECT_EQ(machine.With(Default("wlan0", 600)), LocalNetwork);
    EXPECT_EQ(machine.With(Default("wwan0", 700)), MobileData);
    EXPECT_EQ(machine.With(Default("wwan0", 700) + Default("wlan0", 600)), LocalNetwork);
    EXPECT_EQ(machine.With(Default("tun0", 50) + Default("wwan0", 700)), LocalNetwork);
    EXPECT_EQ(machine.With("", Default6("lo", "ffffffff")), NotReachable);
    EXPECT_EQ(machine.With("", Default6("lo", "ffffffff") + Default6("wwan0", "00000400")), MobileData);

    machine.SetState("eth0", "down");  // the cable has been pulled out, and its route stays
    EXPECT_EQ(machine.With(Default("eth0", 100)), NotReachable);
    EXPECT_EQ(machine.With(Default("eth0", 100) + Default("wwan0", 700)), MobileData);
    EXPECT_EQ(ReachabilityOf("localhost", machine.root / "nothing"), LocalNetwork);
}

}  // namespace
}  // namespace online
