#include "data/time_text.h"

#include <fmt/format.h>

#include <algorithm>

namespace data {

using namespace std::chrono;

namespace {

std::string Field(DateTime time, char letter, std::size_t length) {
    static constexpr const char* weekdays[] = {"日", "月", "火", "水", "木", "金", "土"};
    const year_month_day date(floor<days>(time));
    const hh_mm_ss clock(time - floor<days>(time));
    const auto number = [length](auto value) { return fmt::format("{:0{}}", value, std::min<std::size_t>(length, 2)); };
    switch (letter) {
        case 'y': return number(length > 2 ? int(date.year()) : int(date.year()) % 100);
        case 'M': return length > 2 ? fmt::format("{}月", unsigned(date.month())) : number(unsigned(date.month()));
        case 'd':
            if (length <= 2) return number(unsigned(date.day()));
            return std::string(weekdays[weekday(floor<days>(time)).c_encoding()]) + (length > 3 ? "曜日" : "");
        case 'H': return number(clock.hours().count());
        case 'h': return number(make12(clock.hours()).count());
        case 'm': return number(clock.minutes().count());
        case 's': return number(clock.seconds().count());
        case '%': return "";
        default: return std::string(length, letter);
    }
}

}  // namespace

std::string FormatDate(DateTime time, std::string_view pattern) {
    std::string text;
    while (!pattern.empty()) {
        const char first = pattern.front();
        std::size_t taken = 2;
        if (first == '\\') {
            text += pattern.substr(1, 1);
        } else if (first == '\'' || first == '"') {
            const std::string_view quoted = pattern.substr(1, pattern.find(first, 1) - 1);
            text += quoted;
            taken += quoted.size();
        } else {
            taken = std::min(pattern.find_first_not_of(first), pattern.size());
            text += Field(time, first, taken);
        }
        pattern.remove_prefix(std::min(taken, pattern.size()));
    }
    return text;
}

std::string ClockText(double seconds) {
    const auto whole = std::int64_t(std::min(1e9, std::max(0.0, seconds)));
    return fmt::format("{:02}:{:02}:{:02}", whole / 3600 % 60, whole / 60 % 60, whole % 60);
}

}  // namespace data
