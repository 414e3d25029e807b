#pragma once

#include <chrono>
#include <cstdint>

#include "data/date_time.h"
#include "server/calendar.h"
#include "server/database.h"
#include "server/form.h"
#include "server/options.h"

namespace server {

class Hub;

using Time = std::chrono::system_clock::time_point;

// All that a function has to go by: the stored state, the form and the time.
struct Call {
    Database& database;
    const Options& options;
    Hub& hub;  // where the online matches run
    const Form& form;
    Time now;
    int player = 0;  // who asks, as a number in the table of players; 0 in a function that is open to anyone

    data::DateTime LocalNow() const { return data::ToDateTime(now); }
    Season RunningSeason() const { return Season::At(LocalNow()); }
    int Today() const { return Stretch::Day(LocalNow()).number; }
    // As times are stored: since 1970.
    std::int64_t Seconds() const { return data::ToUnixTime(now); }
};

}  // namespace server
