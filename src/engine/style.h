#pragma once
#include <optional>

#include "engine/geometry.h"
#include "engine/typeface.h"

// How widgets look. The theme gives these their values.
namespace engine {

// The body of a panel, a button, a bar.
struct BoxStyle {
    Colour top = White, bottom = White;  // a soft run from one to the other
    float radius = 0;
    float border = 0;  // lies inside the edge
    Colour borderColour = Clear;
    Colour shadow = Clear;
    float shadowBlur = 6;
    Point shadowBy{0, 2};
    static constexpr BoxStyle Plain(Colour colour, float radius = 0) {
        return {.top = colour, .bottom = colour, .radius = radius};
    }
    bool operator==(const BoxStyle&) const = default;
};

struct Padding {
    float left = 0, top = 0, right = 0, bottom = 0;
    static constexpr Padding Even(float all) { return {all, all, all, all}; }
    static constexpr Padding Sides(float across, float down = 0) { return {across, down, across, down}; }
    constexpr Point Corner() const { return {left, top}; }
    constexpr Point Size() const { return {left + right, top + bottom}; }
};

// A row, a column or a grid. A bare number is its gap.
struct StackStyle {
    constexpr StackStyle(float between = 0, Padding around = {}, std::optional<BoxStyle> box = {})
        : gap(between), padding(around), look(box) {}
    constexpr StackStyle On(const BoxStyle& box) const { return {gap, padding, box}; }
    float gap;
    Padding padding;
    std::optional<BoxStyle> look;
};

struct ButtonStyle {
    BoxStyle normal, pressed, disabled;
    TextStyle label, disabledLabel;
    float sink = 1;  // how much lower everything on it sits while it is pressed
};

struct SliderStyle {
    BoxStyle track, filled, knob;
    float thickness = 6, knobSize = 24;
};

struct InputStyle {
    BoxStyle box, focused;
    TextStyle text, hint;
    float margin = 10;
    Colour caret = White, chosen{0.4f, 0.6f, 0.9f, 0.5f};
};

}  // namespace engine
