#pragma once

#include <algorithm>
#include <chrono>
#include <cstdint>
#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

// What records are made of. A record is a plain struct whose `Keys` names the fields that travel, in the order in which
// they do; a field that is not named there stays at home. In a reply the first is `error`, empty on success.
//
// On the wire a text, a list and a nested record can each be missing. Few readers care, so a missing text is an empty
// string and a missing list an empty vector, until one asks IsNull(). A nested record is a std::optional.
namespace wire {

class Text : public std::string {
public:
    Text() = default;  // null
    Text(std::string text) : std::string(std::move(text)), given(true) {}
    Text(std::string_view text) : Text(std::string(text)) {}
    Text(const char* text) : Text(std::string(text)) {}

    bool IsNull() const { return !given && empty(); }

private:
    bool given = false;
};

// The rows that are there. Missing ones are left out; where a row's position means something, ask AtPosition.
template <class T>
class List : public std::vector<T> {
public:
    List() = default;  // null
    List(std::vector<T> rows) : std::vector<T>(std::move(rows)), given(true) {}
    List(std::initializer_list<T> rows) : std::vector<T>(rows), given(true) {}
    static List Empty() { return std::vector<T>(); }

    bool IsNull() const { return !given && Positions() == 0; }

    // Counted with the missing rows.
    std::size_t Positions() const { return this->size() + gaps.size(); }
    // Null for a missing row, and beyond the end.
    const T* AtPosition(std::size_t position) const {
        const auto gap = std::lower_bound(gaps.begin(), gaps.end(), position);
        const auto row = position - std::size_t(gap - gaps.begin());
        return (gap != gaps.end() && *gap == position) || row >= this->size() ? nullptr : &(*this)[row];
    }
    void AddMissing() { gaps.push_back(Positions()); }
    void clear() { *this = Empty(); }

private:
    std::vector<std::size_t> gaps;
    bool given = false;
};

// The nested record, or a fresh one in the place of a missing one.
template <class T>
T OrEmpty(const std::optional<T>& record) {
    return record ? *record : T();
}

// Seconds, hours and days convert to it by themselves.
using TimeSpan = std::chrono::duration<std::int64_t, std::ratio<1, 10'000'000>>;
inline double TotalSeconds(TimeSpan span) { return std::chrono::duration<double>(span).count(); }

using UtcTime = std::chrono::sys_time<TimeSpan>;
inline constexpr UtcTime zeroTime = std::chrono::sys_days{std::chrono::year{1} / 1 / 1};

// When a reply arrived, so that its countdowns run on without the server. `now` is engine::Clock::Uptime().
struct RestData {
    double updateRealtimeSinceStartup = 0;

    double Span(double now) const { return now - updateRealtimeSinceStartup; }
    // In seconds, never below zero.
    double GetRest(double restTime, double now) const { return std::max(0.0, restTime - Span(now)); }
    double GetRest(TimeSpan restTime, double now) const { return GetRest(TotalSeconds(restTime), now); }
};

// A key that no field holds: written as nil, and skipped whatever it holds.
struct Unused {};

// The reply that says no more than whether it worked. Every other reply can be read as this one, and from it.
struct MessagePackObjectBase {
    Text error;

    void Keys(auto& keys) { keys(error); }
};

}  // namespace wire
