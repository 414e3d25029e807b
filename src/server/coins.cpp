#include "server/coins.h"

#include <algorithm>

#include "server/feature.h"

namespace server {
namespace {

constexpr const char* Tables = R"(
    CREATE TABLE IF NOT EXISTS coins(player INTEGER PRIMARY KEY REFERENCES players ON DELETE CASCADE, coins INTEGER))";

constexpr std::int64_t MostCoins = 99'999'999;

}  // namespace

int CoinsOf(Database& database, int player) {
    return database.Value<int>("SELECT coins FROM coins WHERE player = ?", player).value_or(FirstCoins);
}

int AddCoins(Database& database, int player, int coins) {
    const auto balance = std::clamp<std::int64_t>(std::int64_t(CoinsOf(database, player)) + coins, 0, MostCoins);
    database.Run("REPLACE INTO coins VALUES(?, ?)", player, balance);
    return int(balance);
}

Feature Coins() { return {.tables = Tables, .transferred = {"coins"}}; }

}  // namespace server
