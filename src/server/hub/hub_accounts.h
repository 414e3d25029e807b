#pragma once

#include <optional>
#include <string>
#include <vector>

#include "data/match_kind.h"
#include "rules/tensu_info.h"
#include "wire/hub_records.h"

namespace server {

// What a player has asked for on joining.
struct Entry {
    std::string generateId;
    std::string name;
    data::GameType gameType = data::GameType::Tonpu;
    bool friendRoom = false;
    int magnificationId = 0;
    int magnificationRate = 0;
    bool free = false;  // as it was admitted: what has ended since then costs the player nothing
};

// How a match went for one seat.
struct Standing {
    struct Win {
        int point = 0;
        rules::ManganType manganType{};
    };
    int seat = 0;
    int rank = 0;   // from 1
    int point = 0;  // at the end, with uma
    int hands = 0;
    int hoju = 0;
    int reach = 0;
    std::vector<Win> wins;
    std::vector<std::string> names;    // of all seats
    std::vector<std::string> records;  // of all hands
    std::string statistics;            // the player's counters, with this match
};

// All that the hub knows of the players' accounts. It is never called from within a request to the server.
class HubAccounts {
public:
    struct Profile {
        std::string name;
        int rate = 1500;
        int grade = 0;
        int icon = 1;
        int degree = 1;
        int paid = 0;
        bool beginner = false;  // plays in the beginners' room
        bool free = false;      // would pay nothing for this match
        std::optional<wire::UserStyleChartData> styleChart{};
    };
    struct Outcome {
        std::string result;  // wire::OnlineResultJson::ConvertString
        std::optional<wire::PiggyBankData> piggyBank{};
    };

    virtual ~HubAccounts() = default;
    // What the others see of the player. None refuses the join: not registered, or not allowed to play this game.
    virtual std::optional<Profile> Admit(const Entry& entry) = 0;
    // A ranked match, once for each person at its table, whether they stay or not.
    virtual std::string MatchStarts(const Entry& entry) = 0;  // returns the counters of the statistics so far
    // None while the result can't be kept, as on a full disk: it has to be told again.
    virtual std::optional<Outcome> MatchEnds(const Entry& entry, const Standing& standing) = 0;
};

}  // namespace server
