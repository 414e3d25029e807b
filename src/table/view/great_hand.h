#pragma once

#include <functional>

namespace table {

class Effect;
class TableSeat;

// The storm that follows a win once in many matches: everything goes dark, a sparrow of light crosses it and leaves the
// hand behind, whose name falls stroke by stroke. `from`: when the first word has been seen.
void GreatHand(Effect& effect, double from, const TableSeat& winner, std::function<void()> finish);

}  // namespace table
