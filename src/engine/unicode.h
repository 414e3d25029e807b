#pragma once
#include <string>
#include <string_view>

namespace engine {

// Whether a character stands for itself on the page and lies in the basic plane. Marks that join others, invisible
// ones, pictographs and emoji do not.
bool IsWritten(char32_t character);

// Steers a text instead of standing in it: control characters, and all that breaks a line.
bool IsControl(char32_t character);

// Nothing for a text that is not UTF-8.
std::u32string Characters(std::string_view text);

// The text itself, or with a sign in the place of every byte that is not UTF-8.
std::string ValidText(std::string_view text);

// What players type may come from a Japanese input method. To compare it, every character takes its usual form:
// "ＡＢ１２" becomes "AB12".
std::string Normalised(std::string_view text);

}  // namespace engine
