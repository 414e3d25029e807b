#pragma once

#include <chrono>

#include "data/date_time.h"

namespace server {

// Online play and the tournament go by the months of the calendar.
struct Season {
    int id;  // counts months; January 2026 is 103
    data::DateTime start, end;
    std::chrono::seconds rest;  // never 0

    static Season At(data::DateTime now) {
        using namespace std::chrono;
        const year_month_day today(floor<days>(now));
        const year_month month = today.year() / today.month();
        const local_days next((month + months(1)) / 1);
        return {.id = int((month - 2017y / June).count()),
                .start = local_days(month / 1),
                .end = next - 1s,
                .rest = next - now};
    }
};

std::string DayText(data::DateTime time);  // "2026/1/31"
int DayNumber(data::DateTime time);        // since 1970

}  // namespace server
