#pragma once

#include <concepts>
#include <cstdint>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

namespace net {

// Numbers and enumerations travel as their decimal text.
struct Field {
    Field(std::string_view name, std::string_view value) : name(name), value(value) {}
    template <class Number>
        requires std::integral<Number> || std::is_enum_v<Number>
    Field(std::string_view name, Number number) : name(name), value(std::to_string(std::int64_t(number))) {}
    bool operator==(const Field&) const = default;

    std::string name, value;
};

// In the order in which they are sent: {{"platform", data::currentPlatform}, {"ver", engine::programVersion}}
using Form = std::vector<Field>;

// From name, value, name, value... Throws std::invalid_argument where the last value is lacking.
Form ToWWWForm(const std::vector<std::string>& params);

inline constexpr std::string_view formContentType = "application/x-www-form-urlencoded";
std::string EncodeForm(const Form& form);

// For a part of an address: every byte but letters, digits and "-._~" as %XX.
std::string PercentEncode(std::string_view text);

}  // namespace net
