#include "data/player_name.h"

#include <algorithm>
#include <string>

#include "data/reading.h"
#include "engine/unicode.h"

namespace data {
namespace {

constexpr std::string_view banKeyward[] = {"_", "^", ",",  "#",  "$",    "\u2182", "\u2187", "'",   "\"",
                                           "=", "%", "\n", "\t", "離席", "復帰",   "CPU",    "cpu", "代走"};

constexpr std::string_view spaceKeyward[] = {
    "\t",     "\v",     " \x1d\x1c\x1c", " ",      "\u2002", "\u2003", "\u2004", "\u2005", "\u2006", "\u2007",
    "\u2008", "\u2009", "\u200a",        "\u202f", "\u205f", "\u3000", "\u3164", "\u2000", "\u2001"};

}  // namespace

bool BanNameCheck(std::string_view name) {
    if (std::ranges::any_of(banKeyward, [name](std::string_view word) { return name.find(word) != name.npos; }))
        return false;
    std::string left(name);
    for (const std::string_view space : spaceKeyward) left = Replace(left, space, "");
    return !left.empty();
}

bool IsPlayerName(std::string_view name) {
    const std::u32string characters = engine::Characters(name);
    const auto stands = [](char32_t character) {
        return engine::IsWritten(character) && !engine::IsControl(character);
    };
    return !characters.empty() && characters.size() <= LongestPlayerName && std::ranges::all_of(characters, stands) &&
           BanNameCheck(name);
}

}  // namespace data
