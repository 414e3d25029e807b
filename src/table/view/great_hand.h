#pragma once

#include <functional>

namespace rules {
struct TensuInfo;
}

namespace table {

class Effect;

// The storm that follows a win once in many matches: everything goes dark, a sparrow of light crosses it, and the name
// of the hand falls stroke by stroke. `from`: when the first word has been seen.
void GreatHand(Effect& effect, double from, const rules::TensuInfo& info, std::function<void()> finish);

}  // namespace table
