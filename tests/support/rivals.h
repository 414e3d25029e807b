#pragma once

#include "server/accounts.h"
#include "server/online/totals.h"
#include "support/test_server.h"

inline constexpr int TestSeason = 103;  // in which a TestServer starts

// Puts a season's totals into the server's state, for a new player unless they name one. Returns the player's number.
inline int AddRival(TestServer& test, server::League league, server::Totals totals, const std::string& name = "",
                    int season = TestSeason) {
    const std::string id = totals.player == 0 ? test.Register() : "";
    test.With([&](server::Call& call) {
        if (totals.player == 0) totals.player = *server::FindPlayer(call.database, id);
        call.database.Run("UPDATE players SET name = ? WHERE player = ?", name, totals.player);
        server::StoreTotals(call.database, league, season, totals);
    });
    return totals.player;
}

// A season that is listed under most types.
inline server::Totals GoodSeason(int player = 0, int tensu = 330'000) {
    return {.player = player,
            .games = 10,
            .rankSum = 21,
            .tensu = tensu,
            .top = 4,
            .second = 3,
            .hands = 52,
            .hora = 14,
            .horaTensu = 91'000,
            .hoju = 5,
            .reach = 11,
            .mangan = 3,
            .haneman = 1,
            .maxWinning = 2};
}
