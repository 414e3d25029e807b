#pragma once

#include "data/date_time.h"

namespace online {

// A day brings free plays or a season, and the server tells nobody: a screen that stays open has to ask again.
// Not at the very stroke, at which the season may end, or the server's clock be a little behind.
inline bool MidnightHasPassed(data::DateTime since, data::DateTime now) {
    using namespace std::chrono;
    return floor<days>(now - 5s) > floor<days>(since);
}

}  // namespace online
