#include "server/season.h"

#include <fmt/core.h>

namespace server {

std::string DayText(data::DateTime time) {
    const std::chrono::year_month_day day(std::chrono::floor<std::chrono::days>(time));
    return fmt::format("{}/{}/{}", int(day.year()), unsigned(day.month()), unsigned(day.day()));
}

int DayNumber(data::DateTime time) {
    return int(std::chrono::floor<std::chrono::days>(time).time_since_epoch().count());
}

}  // namespace server
