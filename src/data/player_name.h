#pragma once

#include <string_view>

namespace data {

// Whether a player or a room may be called so: not by blanks alone, not like the seat of a computer player or of an
// absent one, and with none of the characters that separate the fields of stored texts.
bool BanNameCheck(std::string_view name);

inline constexpr int LongestPlayerName = 10;  // characters

// Whether it can come from the dialog in which players type their names. Others see them, so who shows a name that
// somebody has sent asks this first.
bool IsPlayerName(std::string_view name);

}  // namespace data
