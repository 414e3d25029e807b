#pragma once

#include <array>
#include <string>

namespace table {

class GameTable;
class MahjongManager;

// What the user needs to come out on top of this hand, or to lose the lead: by place on the screen, the user's own
// self-draw first, then a win on or by each of the others. Empty where nobody sits.
std::array<std::string, 4> GyakutenInfo(const MahjongManager& hand);

// The least that a win of the user can be worth and reach that many points; the points themselves if none can.
int GetPointTablePoint(const MahjongManager& hand, int targetPoint);

void ShowGyakutenInfo(GameTable& table);

}  // namespace table
