#pragma once

#include <cstddef>
#include <optional>
#include <string_view>
#include <vector>

namespace data {

// Stored and received texts are read with these. A text may hold anything: its pieces are taken one by one, so
// that a reader that gives up early has spent nothing on the rest.

// The whole text as a 32-bit decimal number; a sign and blanks around it are allowed.
std::optional<int> ReadInt(std::string_view text);

// The pieces between separators, empty ones included; a text without any separator is one piece.
class Pieces {
public:
    Pieces(std::string_view text, std::string_view separator) : rest(text), separator(separator) {}
    std::optional<std::string_view> Next();

private:
    std::optional<std::string_view> rest;
    std::string_view separator;
};

// All pieces, or one more than the most that the caller accepts.
std::vector<std::string_view> Split(std::string_view text, std::string_view separator, std::size_t most);

// For counters: a sum that stays at the limit where it would overflow.
int Sum(int a, int b);

}  // namespace data
