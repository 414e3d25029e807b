#pragma once

#include "server/database.h"

// Each player's balance of coins.
namespace server {

inline constexpr int FirstCoins = 1500;

int CoinsOf(Database& database, int player);
int AddCoins(Database& database, int player, int coins);  // returns the new balance

}  // namespace server
