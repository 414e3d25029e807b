#pragma once

#include <string_view>

namespace engine {

// The version of the program. It stands here and nowhere else.
inline constexpr std::string_view programVersion = "3.3.0";

// 1: `target` is newer than `compare`; -1: it is older; 0: the same; -2: a part is not a number.
int CompareVersion(std::string_view target, std::string_view compare);

}  // namespace engine
