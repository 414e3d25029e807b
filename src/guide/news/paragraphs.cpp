#include "guide/news/paragraphs.h"

#include <algorithm>

#include "engine/typeset.h"
#include "engine/unicode.h"

namespace guide {

// In characters; a line's end counts as a whole line of them.
static constexpr std::size_t Line = 25, Enough = 20 * Line, TooMuch = 70 * Line, TextMost = 20'000;

static bool BeginsCharacter(char byte) { return (byte & 0xc0) != 0x80; }

static bool HasOpenTag(std::string_view text) {
    const std::string unpaired = engine::ReadMarkUp(text).text;
    return std::ranges::any_of(std::initializer_list{"<b>", "<i>", "<size=", "<color="},
                               [&](const char* tag) { return unpaired.find(tag) != std::string::npos; });
}

std::string Shortened(std::string_view text, std::size_t most) {
    std::size_t count = 0, last = 0;
    for (std::size_t at = 0; at < text.size(); at++) {
        if (!BeginsCharacter(text[at])) continue;
        if (++count > most) return engine::ValidText(text.substr(0, last)) + "…";
        last = at;
    }
    return engine::ValidText(text);
}

std::vector<std::string> Paragraphs(std::string_view text) {
    std::vector<std::string> pieces(1);
    std::size_t size = 0;
    for (const char byte : Shortened(text, TextMost)) {
        const bool endsLine = byte == '\n';
        if (BeginsCharacter(byte) && (size >= TooMuch || (endsLine && size >= Enough && !HasOpenTag(pieces.back())))) {
            pieces.emplace_back();
            size = 0;
            if (endsLine) continue;
        }
        pieces.back() += byte;
        size += endsLine ? Line : BeginsCharacter(byte);
    }
    return pieces;
}

}  // namespace guide
