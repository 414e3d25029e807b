#include "data/number_text.h"

#include <fmt/format.h>

#include <charconv>
#include <cmath>

namespace data {

namespace {

// Adding zero turns a negative zero into a positive one.
double Shown(double value) { return std::isfinite(value) ? value + 0.0 : 0; }

// The decimal number that a binary one stands for: 1.005 is stored as 1.00499…, and is a half all the same.
double Meant(double value, int digits) {
    if (std::abs(value) >= std::pow(10, digits - 1)) return value;
    const std::string text = fmt::format("{:.{}g}", value, digits);
    std::from_chars(text.data(), text.data() + text.size(), value);
    return value;
}

constexpr int floatDigits = 7, doubleDigits = 15;

}  // namespace

std::string TwoDecimals(double value) {
    return fmt::format("{:.2f}", Shown(std::round(Meant(value * 100, doubleDigits)) / 100));
}

std::string TwoDecimals(float value) { return TwoDecimals(Meant(value, floatDigits)); }

std::string Grouped(double value) {
    std::string text = Floored(std::round(value));
    const std::size_t first = text.starts_with('-') ? 1 : 0;
    for (std::size_t end = text.size(); end > first + 3; end -= 3) text.insert(end - 3, ",");
    return text;
}

std::string Floored(double value) { return fmt::format("{:.0f}", Shown(std::floor(value))); }

}  // namespace data
