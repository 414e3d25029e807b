#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "data/date_time.h"
#include "wire/hub_records.h"

namespace online {

enum class NetworkReachability { NotReachable, MobileData, LocalNetwork };
const char* NetworkReachabilityJp(NetworkReachability network);

// What has gone wrong online, for defect reports. The player's id never belongs here.
class OnlineLog {
public:
    explicit OnlineLog(std::function<data::DateTime()> clock) : now(std::move(clock)) {}

    // Entries without a date run on in one line.
    void Add(std::string_view entry, int spot = 0, bool date = true);
    const std::string& GetLogText() const { return text; }
    void Reset() {
        text.clear();
        horaCount = wifiDisconnectCount = 0;
    }

    void AddHoraCount() { horaCount++; }
    int HoraCount() const { return horaCount; }
    void AddWifiDisconnectCount() { wifiDisconnectCount++; }
    int WifiDisconnectCount() const { return wifiDisconnectCount; }

private:
    std::function<data::DateTime()> now;
    std::string text;
    int horaCount = 0, wifiDisconnectCount = 0;
};

// When the seats of a recorded hand lost and found their connection: "1=2|15|3:15~3|40|4:20#2=2|22|3:40".
struct DisconnectInfoData {
    struct Node {
        int userIndex = 0;
        int paifuIndex = 0;
        wire::ConnectType connectType{};

        std::string GetLogString() const;
        bool operator==(const Node&) const = default;
    };
    std::vector<Node> nodes;

    bool SetInfo(std::string_view log);  // false: nothing in it could be read
};

}  // namespace online
