#pragma once

#include "wire/online_home.h"

namespace wire {

// Game type, bet, coins for each place, rate.
inline constexpr MstMagnicationDto DefaultMultipliers[] = {
    {0, 100, 100, 50, 20, 0, 100, true}, {0, 200, 300, 120, 40, 0, 200, true}, {0, 300, 600, 210, 90, 0, 300, true},
    {1, 150, 150, 75, 30, 0, 100, true}, {1, 300, 450, 180, 60, 0, 200, true}, {1, 450, 900, 315, 135, 0, 300, true},
    {2, 150, 150, 60, 0, 0, 100, true},  {2, 300, 450, 150, 0, 0, 200, true},  {2, 450, 900, 270, 0, 0, 300, true},
};

}  // namespace wire
