#pragma once

#include <chrono>

#include "data/date_time.h"

namespace server {

// A day, or a week from Monday to Sunday.
struct Stretch {
    int number;  // counts them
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

}  // namespace server
