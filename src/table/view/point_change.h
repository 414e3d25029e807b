#pragma once

#include <functional>

#include "engine/object.h"
#include "table/flow/hand_result.h"

namespace table {

class GameTable;

// After a hand: what it has changed, for each seat at its side of the table. `next` runs when the user goes on.
void ShowPointChange(GameTable& table, const HandResult& result, std::function<void()> next);

// A card that stands for a seat, at the side of the screen where its owner sits.
engine::Place SeatCardPlace(int position, float height);

}  // namespace table
