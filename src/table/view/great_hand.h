#pragma once

#include <functional>

namespace table {

class Effect;
class PlayerBase;

// The storm that follows a win once in many matches: everything goes dark, a sparrow of light crosses it and leaves the
// hand behind, whose name falls stroke by stroke. `from`: when the first word has been seen.
void GreatHand(Effect& effect, double from, const PlayerBase& winner, std::function<void()> finish);

}  // namespace table
