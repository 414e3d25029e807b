#pragma once

#include <chrono>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace data {

// Local date and time, to the second.
using DateTime = std::chrono::local_seconds;

// The first second of the year 1 stands for "no date", in stored texts too.
inline constexpr DateTime UnsetDateTime =
    std::chrono::local_days{std::chrono::year{1} / std::chrono::January / std::chrono::day{1}};

DateTime ToDateTime(std::chrono::system_clock::time_point time);
std::int64_t ToUnixTime(std::chrono::system_clock::time_point time);  // whole seconds since 1970

// "2024/03/05 7:08:09" on every device: the text travels in backups.
std::string ToText(DateTime time);
// Also takes "2024-03-05 07:08:09", with a blank or a T between date and time.
std::optional<DateTime> ReadDateTime(std::string_view text);

}  // namespace data
