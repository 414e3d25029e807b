#include "data/reading.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdint>
#include <limits>
#include <utility>

namespace data {

std::optional<int> ReadInt(std::string_view text) {
    constexpr std::string_view blanks = " \t\n\v\f\r";
    const std::size_t first = text.find_first_not_of(blanks);
    if (first == text.npos) return {};
    text = text.substr(first, text.find_last_not_of(blanks) + 1 - first);
    if (text.front() == '+') {
        text.remove_prefix(1);
        if (text.starts_with('-')) return {};
    }
    int value = 0;
    const char* end = text.data() + text.size();
    const auto [stop, error] = std::from_chars(text.data(), end, value);
    if (error != std::errc() || stop != end) return {};
    return value;
}

bool Read(std::string_view text, float& value) {
    const char* end = text.data() + text.size();
    const auto [stop, error] = std::from_chars(text.data(), end, value);
    return error == std::errc() && stop == end && std::isfinite(value);
}

std::optional<std::string_view> Pieces::Next() {
    if (!rest) return {};
    const std::size_t at = rest->find(separator);
    if (at == rest->npos) return std::exchange(rest, std::nullopt);
    const std::string_view piece = rest->substr(0, at);
    rest->remove_prefix(at + separator.size());
    return piece;
}

std::vector<std::string_view> Split(std::string_view text, std::string_view separator, std::size_t most) {
    std::vector<std::string_view> all;
    Pieces pieces(text, separator);
    while (all.size() <= most) {
        const auto piece = pieces.Next();
        if (!piece) break;
        all.push_back(*piece);
    }
    return all;
}

std::string Replace(std::string_view text, std::string_view part, std::string_view with) {
    Pieces pieces(text, part);
    std::string replaced(*pieces.Next());
    while (const auto piece = pieces.Next()) replaced.append(with).append(*piece);
    return replaced;
}

int Sum(int a, int b) {
    using Limits = std::numeric_limits<int>;
    return int(std::clamp<std::int64_t>(std::int64_t(a) + b, Limits::min(), Limits::max()));
}

}  // namespace data
