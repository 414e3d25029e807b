#include "server/tournament/tickets.h"

#include <algorithm>

#include "server/feature.h"

namespace server {
namespace {

constexpr const char* Tables = R"(
    CREATE TABLE IF NOT EXISTS tickets(
        player INTEGER REFERENCES players ON DELETE CASCADE, tofu INTEGER, tickets INTEGER, granted INTEGER,
        PRIMARY KEY(player, tofu)))";

constexpr std::int64_t MostTickets = 99'999;

int Granted(Database& database, int player, bool tofuMode) {
    return database.Value<int>("SELECT granted FROM tickets WHERE player = ? AND tofu = ?", player, tofuMode)
        .value_or(0);
}

int Change(Database& database, int player, bool tofuMode, int tickets, int granted) {
    const auto sum = [](std::int64_t a, int b) { return int(std::clamp<std::int64_t>(a + b, 0, MostTickets)); };
    const int balance = sum(TicketsOf(database, player, tofuMode), tickets);
    database.Run("REPLACE INTO tickets VALUES(?, ?, ?, ?)", player, tofuMode, balance,
                 sum(Granted(database, player, tofuMode), granted));
    return balance;
}

}  // namespace

int TicketsOf(Database& database, int player, bool tofuMode) {
    return database.Value<int>("SELECT tickets FROM tickets WHERE player = ? AND tofu = ?", player, tofuMode)
        .value_or(0);
}

int AddTickets(Database& database, int player, bool tofuMode, int tickets) {
    return Change(database, player, tofuMode, tickets, 0);
}

int GrantTickets(Database& database, int player, bool tofuMode, int tickets) {
    return Change(database, player, tofuMode, tickets, tickets);
}

int TakeGrantedTickets(Database& database, int player, bool tofuMode) {
    const int granted = Granted(database, player, tofuMode);
    if (granted > 0) Change(database, player, tofuMode, 0, -granted);
    return granted;
}

Feature TournamentTickets() { return {.tables = Tables, .transferred = {"tickets"}}; }

}  // namespace server
