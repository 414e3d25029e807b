#pragma once

#include <optional>

#include "data/match_kind.h"
#include "server/call.h"

namespace wire {
struct CreateDiaryJson;
struct GetsureiKaiJson;
struct OnlineJson;
struct OnlineUserJson;
struct UserStyleChartData;
}  // namespace wire

namespace server {

struct BookedMatch;  // these four: server/online/booking.h
struct Entry;
struct Looks;
struct Stake;

// What a feature adds to online play. Each is asked within the transaction of call.player, in the order of the
// features, and finds filled in what online play knows by itself.
struct Shares {
    // To replies. Their balance of coins is read afterwards.
    void (*online)(Call&, wire::OnlineJson&) = nullptr;
    void (*onlineUser)(Call&, wire::OnlineUserJson&) = nullptr;
    void (*tournament)(Call&, wire::GetsureiKaiJson&) = nullptr;
    void (*firstDates)(Call&, wire::CreateDiaryJson&) = nullptr;

    // To what others see.
    void (*looks)(Call&, int player, Looks&) = nullptr;
    void (*styleChart)(Call&, data::GameType, std::optional<wire::UserStyleChartData>&) = nullptr;

    // To a ranked match. The first is asked more than once, and changes nothing that is stored.
    void (*stake)(Call&, const Entry&, Stake&) = nullptr;
    void (*matchBooked)(Call&, BookedMatch&) = nullptr;

    // To the wallet, which keeps no points of the season pass.
    void (*passPoints)(Call&, int granted) = nullptr;
};

}  // namespace server
