#pragma once

#include <string_view>

namespace data {

// Whether a player or a room may be called so: not by blanks alone, not like the seat of a computer player or of an
// absent one, and with none of the characters that separate the fields of stored texts.
bool BanNameCheck(std::string_view name);

}  // namespace data
