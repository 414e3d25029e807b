#pragma once

#include <chrono>

#include "data/date_time.h"
#include "data/time_text.h"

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

// A day, or a week from Monday to Sunday.
struct Stretch {
    int number;  // counts them, since 1970
    data::DateTime start;
    std::chrono::seconds rest;  // never 0

    static Stretch Day(data::DateTime now) { return Of<std::chrono::days>(now, {}); }
    static Stretch Week(data::DateTime now) {
        constexpr std::chrono::days FirstMonday(4);
        return Of<std::chrono::weeks>(now, FirstMonday);
    }

private:
    template <class Length>
    static Stretch Of(data::DateTime now, std::chrono::days shift) {
        const auto whole = std::chrono::floor<Length>(now - shift);
        return {int(whole.time_since_epoch().count()), whole + shift, whole + shift + Length(1) - now};
    }
};

inline std::string DayText(data::DateTime time) { return data::FormatDate(time, "yyyy/M/d"); }

}  // namespace server
