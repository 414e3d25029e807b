#pragma once

#include "table/flow/hand_result.h"

namespace table {

class GameTable;

// The match is over: the final table, one row after the other, and then the ways out.
void ShowSettlement(GameTable& table, const HandResult& result);

}  // namespace table
