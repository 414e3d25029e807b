#pragma once

#include "table/seat/table_seat.h"

namespace table {

// Writes what only a seat writes, for moments that no match need bring about.
struct StagedSeat {
    TableSeat& seat;
    int& point = seat.point;
    std::vector<KawaHai>& kawa = seat.kawa;
    bool& tenbo1000 = seat.tenbo1000;
    bool& thisTurnReach = seat.thisTurnReach;
    int& lastShanten = seat.lastShanten;
    std::shared_ptr<rules::TensuInfo>& bestTensuInfo = seat.bestTensuInfo;
};

}  // namespace table
