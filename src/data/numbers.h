#pragma once

#include <optional>
#include <string_view>
#include <vector>

namespace data {

// The whole text as a 32-bit decimal number; a sign and blanks around it are allowed.
std::optional<int> ReadInt(std::string_view text);

// The pieces between separators, empty ones included; never fewer than one.
std::vector<std::string_view> Split(std::string_view text, std::string_view separator);

}  // namespace data
