#pragma once

#include <optional>

#include "engine/geometry.h"
#include "engine/typeface.h"

namespace engine {

inline constexpr float Unbounded = 1e9f;

// One value for both layouts, or one for each.
template <class T>
struct ByLayout {
    constexpr ByLayout(const T& both = {}) : portrait(both), landscape(both) {}
    constexpr ByLayout(const T& upright, const T& wide) : portrait(upright), landscape(wide) {}
    constexpr const T& In(bool isPortrait) const { return isPortrait ? portrait : landscape; }
    T portrait, landscape;
};

// The room that an object would like, and the room that it can do with.
struct Extent {
    Point best, least;
};

// What an object asks of the row, column or grid that it stands in, beyond what it measures itself. It is the optional
// first argument of Add:
//     row.Add<Image>(Square(38), sprite);
//     row.Add<Text>(Grow().MostWidth(200), theme::body, name);
struct Sizing {
    Point least{0, 0}, most{Unbounded, Unbounded};
    float grow = 0;    // its share of the room that the others leave
    float aspect = 0;  // above 0: as wide as it may be, and that many times as wide as high
    std::optional<Align> across{};
    bool spans = false;   // has a line of a grid to itself
    bool floats = false;  // takes no room, and lies where its place says

private:
    template <class T>
    constexpr Sizing With(T Sizing::* part, T value) const {
        Sizing changed = *this;
        changed.*part = value;
        return changed;
    }

public:
    constexpr Sizing Grow(float share = 1) const { return With(&Sizing::grow, share); }
    constexpr Sizing LeastWidth(float units) const { return With(&Sizing::least, {units, least.y}); }
    constexpr Sizing LeastHeight(float units) const { return With(&Sizing::least, {least.x, units}); }
    constexpr Sizing MostWidth(float units) const { return With(&Sizing::most, {units, most.y}); }
    constexpr Sizing MostHeight(float units) const { return With(&Sizing::most, {most.x, units}); }
    constexpr Sizing Width(float units) const { return LeastWidth(units).MostWidth(units); }
    constexpr Sizing Height(float units) const { return LeastHeight(units).MostHeight(units); }
    constexpr Sizing Aspect(float ratio) const { return With(&Sizing::aspect, ratio); }
    constexpr Sizing Aligned(Align align) const { return With(&Sizing::across, std::optional(align)); }
};

constexpr Sizing Grow(float share = 1) { return Sizing{}.Grow(share); }
constexpr Sizing LeastWidth(float units) { return Sizing{}.LeastWidth(units); }
constexpr Sizing LeastHeight(float units) { return Sizing{}.LeastHeight(units); }
constexpr Sizing MostWidth(float units) { return Sizing{}.MostWidth(units); }
constexpr Sizing MostHeight(float units) { return Sizing{}.MostHeight(units); }
constexpr Sizing Width(float units) { return Sizing{}.Width(units); }
constexpr Sizing Height(float units) { return Sizing{}.Height(units); }
constexpr Sizing Fixed(float width, float height) { return Width(width).Height(height); }
constexpr Sizing Square(float side) { return Fixed(side, side); }
constexpr Sizing Aspect(float ratio) { return Sizing{}.Aspect(ratio); }
constexpr Sizing Aligned(Align align) { return Sizing{}.Aligned(align); }
constexpr Sizing WholeLine() { return {.spans = true}; }
constexpr Sizing Floating() { return {.floats = true}; }

}  // namespace engine
