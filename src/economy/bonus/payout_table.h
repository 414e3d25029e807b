#pragma once

#include <cstdint>

#include "data/match_kind.h"
#include "engine/object.h"
#include "wire/online_home.h"

namespace economy {

// What that place (from 1) is paid, in per cent of the stake; 0 without a stake.
std::int64_t PayoutPercent(const wire::MstMagnicationDto& row, int rank);

// What each multiplier of that game type costs and pays. Nothing without the online state.
void OpenPayoutTable(engine::Actor& by, data::GameType gameType);

}  // namespace economy
