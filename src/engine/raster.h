#pragma once
#include <array>
#include <cstdint>
#include <vector>

#include "engine/geometry.h"
#include "engine/pixmap.h"

// The strokes that every picture of the game is made of, drawn by the processor: the same on every machine, smooth at
// their edges, and able to draw any part of themselves alone. All coordinates are pixels of the frame.
namespace engine::raster {

struct Area {
    int left = 0, top = 0, right = 0, bottom = 0;
    bool operator==(const Area&) const = default;
    bool Empty() const { return left >= right || top >= bottom; }
    bool Holds(const Area& o) const { return left <= o.left && top <= o.top && right >= o.right && bottom >= o.bottom; }
    Area Common(const Area& o) const {
        return {std::max(left, o.left), std::max(top, o.top), std::min(right, o.right), std::min(bottom, o.bottom)};
    }
    static Area Around(float l, float t, float r, float b);
};

struct Target {
    Pixel* px;  // that of (0, 0), also where the area to draw does not hold it
    int pitch;
    Area clip;
    Pixel* Row(int y) const { return px + std::ptrdiff_t(y) * pitch; }
};

// 0 to 256 for blue, green, red, alpha; the colours already multiplied by alpha. With colours but no alpha it is light,
// which covers nothing.
using Tint = std::array<std::uint16_t, 4>;
inline constexpr Tint NoTint{256, 256, 256, 256};
Tint ToTint(Colour colour);
Pixel ToPixel(Colour colour);

// A part of a picture, copied pixel by pixel.
struct Blit {
    int x, y, fromX, fromY, w, h;
    Tint tint;
    Area Bounds() const { return {x, y, x + w, y + h}; }
    void Draw(const Target& to, const Pixmap& from) const;
};

// A part of a picture, seen in perspective. Corners from the top left one clockwise; the part in the picture's pixels.
struct Quad {
    std::array<Point, 4> corner;
    Rect part;
    Tint tint;
    Area Bounds() const;
    void Draw(const Target& to, const Pixmap& from) const;
};

// A rounded rectangle or, with a ring above 0, its rim. From the top colour to the bottom one.
struct Box {
    Transform toLocal;  // from pixels to the box's own space, its centre at (0, 0), at pixel scale
    Point half;
    float radius, ring, blur;
    Colour top, bottom;
    Area Bounds() const;
    void Draw(const Target& to) const;
    bool Upright() const { return toLocal.b == 0 && toLocal.c == 0; }
};

// A convex area that fades out at its edges.
struct Shade {
    std::array<Point, 4> corner;
    float blur;
    Colour colour;
    Area Bounds() const;
    void Draw(const Target& to) const;
};

// Any outline, filled or, with a width above 0, as a line.
struct Path {
    std::vector<Point> points;
    Colour colour;
    float width;
    bool closed;
    Area Bounds() const;
    void Draw(const Target& to) const;
};

// from over to; alpha 0 to 256
void Blend(Pixel* to, const Pixel* from, int n, int alpha = 256);

}  // namespace engine::raster
