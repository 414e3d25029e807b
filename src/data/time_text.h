#pragma once

#include <string>
#include <string_view>

#include "data/date_time.h"

namespace data {

// Pattern letters: y, M, d, H, h, m, s, and ddd for the day of the week. What is quoted or follows a backslash stays.
//     FormatDate(now, "yyyy年M月d日 H:mm")
std::string FormatDate(DateTime time, std::string_view pattern);

// A countdown as "01:02:05". It takes any number, as the server's may be; after 59 hours it begins anew.
std::string ClockText(double seconds);

}  // namespace data
