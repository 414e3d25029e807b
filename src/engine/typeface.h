#pragma once
#include <string>
#include <string_view>

#include "engine/geometry.h"

namespace engine {

enum class Font { Sans, Brush };
enum class Align { Start, Centre, End };  // left or top, middle, right or bottom
// The share of the free room that lies before what is aligned.
constexpr float ShareBefore(Align align) { return align == Align::Start ? 0 : align == Align::Centre ? 0.5f : 1; }

// What a text looks like. Mark-up in it: <b>, <i>, <size=20>, <color=#rrggbb>, <color=#rrggbbaa>, <color=red>,
// each with its closing tag. Whatever is not a whole, known pair of tags is drawn as it stands.
struct TextStyle {
    Font font = Font::Sans;
    float size = 16;
    Colour colour = White;
    bool bold = false;
    Align across = Align::Centre;
    Align down = Align::Centre;
    bool wrap = true;     // break lines at the rectangle's width
    bool shrink = false;  // take smaller type rather than leave the rectangle
    bool plain = false;   // for every text from outside: mark-up is not read, and a long one ends in "…" if it shrinks
    float lineGap = 0;
    Colour outline = Clear;
    float outlineWidth = 0;
    Colour shadow = Clear;
    Point shadowBy{0, 1.5f};
    bool operator==(const TextStyle&) const = default;

    // The same style but for a part of it: theme::body.In(theme::gold).Right()
    template <class T>
    constexpr TextStyle With(T TextStyle::* part, T value) const {
        TextStyle changed = *this;
        changed.*part = value;
        return changed;
    }
    constexpr TextStyle In(Colour c) const { return With(&TextStyle::colour, c); }
    constexpr TextStyle Left() const { return With(&TextStyle::across, Align::Start); }
    constexpr TextStyle Right() const { return With(&TextStyle::across, Align::End); }
    constexpr TextStyle Shrinking() const { return With(&TextStyle::shrink, true); }
    constexpr TextStyle Plain() const { return With(&TextStyle::plain, true); }
};

// The room that a text takes when its lines may be `width` long; 0 stands for any length.
Point MeasureText(std::string_view text, const TextStyle& style, float width = 0);

}  // namespace engine
