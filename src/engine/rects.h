#pragma once

#include "engine/geometry.h"

namespace engine {

// The least rectangle around both.
constexpr Rect Joined(Rect a, Rect b) {
    const float x = std::min(a.x, b.x), y = std::min(a.y, b.y);
    return {x, y, std::max(a.Right(), b.Right()) - x, std::max(a.Bottom(), b.Bottom()) - y};
}

// What lies in both; without width and height if nothing does.
constexpr Rect Overlap(Rect a, Rect b) {
    const float x = std::max(a.x, b.x), y = std::max(a.y, b.y);
    const Rect both{x, y, std::min(a.Right(), b.Right()) - x, std::min(a.Bottom(), b.Bottom()) - y};
    return both.width > 0 && both.height > 0 ? both : Rect{};
}

}  // namespace engine
