#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/geometry.h"

namespace engine {

enum class Font { Sans, Brush };
// Left or top, middle, right or bottom. What fills takes all the room that it may, and stands in the middle of the
// rest.
enum class Align { Start, Centre, End, Fill };
// The share of the free room that lies before what is aligned.
constexpr float ShareBefore(Align align) { return align == Align::Start ? 0 : align == Align::End ? 1 : 0.5f; }

// What a text looks like. Mark-up, where it asks for it: <b>, <i>, <size=20>, <color=#rrggbb>, <color=#rrggbbaa>,
// <color=red>, each with its closing tag. Whatever is not a whole, known pair of tags is drawn as it stands.
struct TextStyle {
    Font font = Font::Sans;
    float size = 16;
    Colour colour = White;
    bool bold = false;
    Align across = Align::Centre;
    Align down = Align::Centre;
    bool wrap = true;       // break lines at the rectangle's width
    bool shrink = false;    // take smaller type rather than leave the rectangle
    bool cut = false;       // shrink a little at most, and then end in "…"
    bool markUp = false;    // never for what a player has typed
    float markUpScale = 1;  // of the sizes that the mark-up names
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
    constexpr TextStyle Sized(float to) const { return With(&TextStyle::size, to); }
    constexpr TextStyle Bold() const { return With(&TextStyle::bold, true); }
    constexpr TextStyle OneLine() const { return Shrinking().With(&TextStyle::wrap, false); }  // numbers, labels
    constexpr TextStyle Cut() const { return OneLine().With(&TextStyle::cut, true); }          // names
    constexpr TextStyle MarkedUp() const { return With(&TextStyle::markUp, true); }
    // For mark-up that was written for type of another size: a unit stays smaller than its figure.
    constexpr TextStyle MarkedUpFor(float typeSize) const {
        return MarkedUp().With(&TextStyle::markUpScale, size / typeSize);
    }
};

// The room that a text takes when its lines may be `width` long; 0 stands for any length.
Point MeasureText(std::string_view text, const TextStyle& style, float width = 0);

// The lines of a text without mark-up, in bytes. A line break belongs to no line.
struct TextLine {
    std::size_t from, to;
};
struct BrokenText {
    std::vector<TextLine> lines;
    std::vector<float> widths;  // of everything before each byte, as if it stood in one line
};
BrokenText BreakLines(std::string_view text, const TextStyle& style, float width);

}  // namespace engine
