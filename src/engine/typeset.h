#pragma once
#include "engine/pixmap.h"
#include "engine/typeface.h"

namespace engine {

// A text as pixels. The picture holds everything that was inked; `block` is the room that its lines take.
struct TypeSet {
    Picture picture;
    Point ink;  // the picture's corner, from the block's corner
    Point block;
    float size = 0;  // of the type, in units, once it has shrunk
};

// All in pixels, scale being the number of pixels in a canvas unit. A width of 0 lets lines be any length; a room of 0
// in a direction sets no bound to the type's size.
TypeSet SetType(std::string_view text, const TextStyle& style, float scale, float width, Point room);

// The text without its mark-up and what the mark-up said: shown apart for the tests.
struct MarkUp {
    struct Span {
        enum Kind { Bold, Italic, Size, Colour } kind;
        std::size_t from, to;  // bytes of the text
        float size = 0;
        engine::Colour colour{};
    };
    std::string text;
    std::vector<Span> spans;
};
MarkUp ReadMarkUp(std::string_view source);

}  // namespace engine
