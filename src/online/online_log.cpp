#include "online/online_log.h"

#include "data/reading.h"

namespace online {

const char* NetworkReachabilityJp(NetworkReachability network) {
    static constexpr const char* words[] = {"未接続", "モバイル通信", "Wi-Fi"};
    return std::size_t(network) < std::size(words) ? words[std::size_t(network)] : "不明";
}

void OnlineLog::Add(std::string_view entry, int spot, bool date) {
    text += entry;
    if (spot != 0) text += " spot" + std::to_string(spot);
    text += " ";
    if (date) text += data::ToText(now()) + "\n";
}

std::string DisconnectInfoData::Node::GetLogString() const {
    return "ユーザー" + std::to_string(userIndex) + "が\n" + GetName(connectType) + "になったよ";
}

bool DisconnectInfoData::SetInfo(std::string_view log) {
    nodes.clear();
    data::Pieces seats(log, "#");
    while (const auto seat = seats.Next()) {
        const auto halves = data::Split(*seat, "=", 2);
        Node node;
        if (halves.size() != 2 || !data::Read(halves[0], node.userIndex)) continue;
        data::Pieces entries(halves[1], "~");
        while (const auto entry = entries.Next()) {
            const auto parts = data::Split(*entry, "|", 3);
            if (parts.size() == 3 && data::Read(parts[0], node.connectType) && data::Read(parts[1], node.paifuIndex))
                nodes.push_back(node);
        }
    }
    return !nodes.empty();
}

}  // namespace online
