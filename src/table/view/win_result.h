#pragma once

#include <functional>

#include "table/flow/hand_result.h"

namespace table {

class GameTable;

// Why a win is worth what it is. `next` runs when the user goes on.
void ShowWinResult(GameTable& table, const HandResult& result, const HandResult::Win& win, std::function<void()> next);

}  // namespace table
