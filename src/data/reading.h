#pragma once

#include <cstddef>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace data {

// Stored and sent texts are lists of entries with separators between them, written and read with these. What is read
// may hold anything: its pieces are taken one by one, so that a reader that gives up early has spent nothing on the
// rest.

// The whole text as a 32-bit decimal number; a sign and blanks around it are allowed.
std::optional<int> ReadInt(std::string_view text);

// The same into a number or an enumeration, which stays as it was where there is none.
template <class Number>
bool Read(std::string_view text, Number& value) {
    const std::optional<int> number = ReadInt(text);
    if (number) value = Number(*number);
    return number.has_value();
}
bool Read(std::string_view text, float& value);  // finite ones only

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

// The text with something else in the place of every `part`.
std::string Replace(std::string_view text, std::string_view part, std::string_view with);

// The text of each entry, with separators between them.
template <class Entry, class ToText>
std::string Join(const std::vector<Entry>& entries, std::string_view separator, ToText toText) {
    std::string text;
    for (const Entry& entry : entries) {
        if (&entry != &entries.front()) text += separator;
        text += std::invoke(toText, entry);
    }
    return text;
}

// For counters: a sum that stays at the limit where it would overflow.
int Sum(int a, int b);

}  // namespace data
