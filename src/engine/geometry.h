#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <numbers>
#include <string>

// Canvas units; x grows to the right, y grows downwards, angles are degrees and turn clockwise.
namespace engine {

struct Point {
    float x = 0, y = 0;
    friend constexpr Point operator+(Point a, Point b) { return {a.x + b.x, a.y + b.y}; }
    friend constexpr Point operator-(Point a, Point b) { return {a.x - b.x, a.y - b.y}; }
    friend constexpr Point operator*(Point a, float f) { return {a.x * f, a.y * f}; }
    friend constexpr Point operator*(Point a, Point b) { return {a.x * b.x, a.y * b.y}; }
    Point& operator+=(Point b) { return *this = *this + b; }
    friend constexpr bool operator==(Point, Point) = default;
    float Length() const { return std::hypot(x, y); }
};

struct IntPoint {
    int x = 0, y = 0;
    static constexpr IntPoint Of(Point p) { return {int(p.x), int(p.y)}; }  // towards zero
    static constexpr IntPoint One() { return {1, 1}; }
    static constexpr IntPoint Zero() { return {}; }
    friend constexpr bool operator==(IntPoint, IntPoint) = default;
    constexpr unsigned Hash() const { return (unsigned(x) + unsigned(y)) ^ (unsigned(x) - unsigned(y)); }
    std::string ToString() const { return "(" + std::to_string(x) + ", " + std::to_string(y) + ")"; }
};

struct Rect {
    float x = 0, y = 0, width = 0, height = 0;
    constexpr bool Contains(Point p) const { return p.x >= x && p.y >= y && p.x < x + width && p.y < y + height; }
    constexpr Rect Grown(float by) const { return {x - by, y - by, width + 2 * by, height + 2 * by}; }
    constexpr Rect Moved(Point by) const { return {x + by.x, y + by.y, width, height}; }
    constexpr Point Centre() const { return {x + width / 2, y + height / 2}; }
    constexpr Point Size() const { return {width, height}; }
    constexpr Point Corner() const { return {x, y}; }
    constexpr float Right() const { return x + width; }
    constexpr float Bottom() const { return y + height; }
    friend constexpr bool operator==(Rect, Rect) = default;
};

// The largest area of the design's shape in the middle of a screen, as fractions of the screen.
inline Rect AspectFit(Point screen, Point design) {
    const float scale = std::min(screen.x / design.x, screen.y / design.y);
    const Point part{design.x * scale / screen.x, design.y * scale / screen.y};
    return {(1 - part.x) / 2, (1 - part.y) / 2, part.x, part.y};
}

// Maps (x, y) to (a x + c y + x0, b x + d y + y0).
struct Transform {
    float a = 1, b = 0, c = 0, d = 1, x0 = 0, y0 = 0;

    static Transform Of(Point position, Point scale, float degrees) {
        if (degrees == 0) return {scale.x, 0, 0, scale.y, position.x, position.y};
        const float angle = degrees * std::numbers::pi_v<float> / 180;
        const float cos = std::cos(angle), sin = std::sin(angle);
        return {cos * scale.x, sin * scale.x, -sin * scale.y, cos * scale.y, position.x, position.y};
    }
    Point operator()(Point p) const { return {a * p.x + c * p.y + x0, b * p.x + d * p.y + y0}; }
    // First the inner one, then this one.
    Transform operator*(const Transform& inner) const {
        const Point origin = (*this)({inner.x0, inner.y0});
        return {a * inner.a + c * inner.b,
                b * inner.a + d * inner.b,
                a * inner.c + c * inner.d,
                b * inner.c + d * inner.d,
                origin.x,
                origin.y};
    }
    // An object scaled to nothing has no inverse: everything then lies infinitely far away.
    Transform Inverse() const {
        const float size = 1 / (a * d - b * c);
        return {d * size, -b * size, -c * size, a * size, (c * y0 - d * x0) * size, (b * x0 - a * y0) * size};
    }
    friend bool operator==(const Transform&, const Transform&) = default;
};

// Parts from 0 to 1, not multiplied by alpha.
struct Colour {
    float r = 1, g = 1, b = 1, a = 1;
    static constexpr Colour Hex(std::uint32_t rgb, float alpha = 1) {
        return {float(rgb >> 16 & 255) / 255, float(rgb >> 8 & 255) / 255, float(rgb & 255) / 255, alpha};
    }
    constexpr Colour Faded(float by) const { return {r, g, b, a * by}; }
    constexpr Colour Lit(float by) const {
        return {std::min(1.f, r * by), std::min(1.f, g * by), std::min(1.f, b * by), a};
    }
    friend constexpr Colour operator*(Colour p, Colour q) { return {p.r * q.r, p.g * q.g, p.b * q.b, p.a * q.a}; }
    friend constexpr bool operator==(Colour, Colour) = default;
};
inline constexpr Colour White{1, 1, 1, 1}, Black{0, 0, 0, 1}, Clear{0, 0, 0, 0};

constexpr float Mix(float from, float to, float t) { return from + (to - from) * t; }
constexpr Point Mix(Point from, Point to, float t) { return from + (to - from) * t; }
constexpr Colour Mix(Colour from, Colour to, float t) {
    return {Mix(from.r, to.r, t), Mix(from.g, to.g, t), Mix(from.b, to.b, t), Mix(from.a, to.a, t)};
}

}  // namespace engine
