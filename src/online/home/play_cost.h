#pragma once

#include <optional>
#include <string>
#include <vector>

#include "online/season.h"

// What it takes to start a ranked match. `now` is engine::Clock::Uptime().
namespace online {

struct PlayCost {
    enum Kind { Free, DailyTicket, Coins } kind = Free;
    int needCoin = 0;
    int magnificationId = 0, magnificationRate = 0;

    bool CanPay(int coins) const { return kind != Coins || coins >= needCoin; }
    bool operator==(const PlayCost&) const = default;
};

// `betIndex` chooses among the multipliers on offer. Nothing for a game type without a room.
std::optional<PlayCost> CostOf(const Season& season, data::GameType type, int betIndex, double now);

// None unless an event runs and the player pays with coins.
std::vector<wire::MstMagnicationDto> OfferedMultipliers(const Season& season, data::GameType type, double now);

// Seconds that are left.
double BattleFreeRest(const Season& season, double now);
double RpUpRest(const Season& season, double now);
double MagnificationRest(const Season& season, double now);

std::string TicketRestTimeString(double restTime);  // "121:05"

}  // namespace online
