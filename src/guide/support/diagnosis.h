#pragma once

#include <optional>
#include <string>
#include <vector>

namespace data {
struct Store;
}
namespace table {
struct AIParameterTable;
struct MatchState;
}  // namespace table

namespace guide {

// What online play and the membership know of an online match.
struct OnlineFacts {
    struct Client {
        std::string lastRoomID;
        int id = 0;  // the member's number in the room
        int userIndex = 0;
    };
    std::optional<Client> client;       // none without a connection to the hub
    std::vector<std::string> vipNames;  // the memberships that hold
    std::string custamRule;             // of a friend room
    std::string log;
    std::string settingString;
};

struct Assists {
    bool nakiSkip = false, autoAgari = false, autoTsumo = false;
};

// The moment that a defect report is about.
struct Diagnosis {
    const table::MatchState& match;
    const table::AIParameterTable& computer;
    const data::Store& store;
    bool portrait = false;
    std::optional<Assists> assists = {};
    OnlineFacts online = {};
};

std::string ToText(const Diagnosis& diagnosis);

}  // namespace guide
