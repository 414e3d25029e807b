#pragma once

#include <functional>

#include "table/flow/hand_result.h"

namespace table {

class GameTable;

// After a hand: what it has changed, for each seat beside its tiles, which all stay in sight. `next` runs when the user
// goes on.
void ShowPointChange(GameTable& table, const HandResult& result, std::function<void()> next);

}  // namespace table
