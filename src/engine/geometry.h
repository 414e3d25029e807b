#pragma once
#include <algorithm>
#include <cmath>
#include <cstdint>

namespace engine {

// Lengths are canvas units (800 x 450 or 450 x 800); x grows to the right, y downwards.
struct Vec2 {
    float x = 0, y = 0;
    bool operator==(const Vec2&) const = default;
    friend constexpr Vec2 operator+(Vec2 a, Vec2 b) { return {a.x + b.x, a.y + b.y}; }
    friend constexpr Vec2 operator-(Vec2 a, Vec2 b) { return {a.x - b.x, a.y - b.y}; }
    friend constexpr Vec2 operator*(Vec2 a, float k) { return {a.x * k, a.y * k}; }
    friend constexpr Vec2 operator/(Vec2 a, float k) { return {a.x / k, a.y / k}; }
    friend constexpr Vec2 operator-(Vec2 a) { return {-a.x, -a.y}; }
    Vec2& operator+=(Vec2 o) { return *this = *this + o; }
    Vec2& operator-=(Vec2 o) { return *this = *this - o; }
};
inline float Length(Vec2 v) { return std::hypot(v.x, v.y); }

struct Rect {
    float x = 0, y = 0, w = 0, h = 0;
    bool operator==(const Rect&) const = default;
    static constexpr Rect Around(Vec2 centre, Vec2 size) {
        return {centre.x - size.x / 2, centre.y - size.y / 2, size.x, size.y};
    }
    constexpr float Right() const { return x + w; }
    constexpr float Bottom() const { return y + h; }
    constexpr Vec2 Corner() const { return {x, y}; }
    constexpr Vec2 Size() const { return {w, h}; }
    constexpr Vec2 Centre() const { return {x + w / 2, y + h / 2}; }
    constexpr bool Contains(Vec2 p) const { return p.x >= x && p.y >= y && p.x < x + w && p.y < y + h; }
    constexpr Rect Grown(float by) const { return {x - by, y - by, w + 2 * by, h + 2 * by}; }
    constexpr Rect Moved(Vec2 by) const { return {x + by.x, y + by.y, w, h}; }
    Rect Common(Rect o) const {
        const float l = std::max(x, o.x), t = std::max(y, o.y);
        return {l, t, std::max(0.f, std::min(Right(), o.Right()) - l), std::max(0.f, std::min(Bottom(), o.Bottom()) - t)};
    }
};

// Parts from 0 to 1, not multiplied by alpha.
struct Colour {
    float r = 1, g = 1, b = 1, a = 1;
    bool operator==(const Colour&) const = default;
    static constexpr Colour Hex(std::uint32_t rgb, float alpha = 1) {
        return {float(rgb >> 16 & 255) / 255, float(rgb >> 8 & 255) / 255, float(rgb & 255) / 255, alpha};
    }
    constexpr Colour Faded(float by) const { return {r, g, b, a * by}; }
    constexpr Colour Lit(float by) const { return {std::min(1.f, r * by), std::min(1.f, g * by), std::min(1.f, b * by), a}; }
    friend constexpr Colour operator*(Colour p, Colour q) { return {p.r * q.r, p.g * q.g, p.b * q.b, p.a * q.a}; }
};
constexpr float Mix(float a, float b, float t) { return a + (b - a) * t; }
constexpr Vec2 Mix(Vec2 a, Vec2 b, float t) { return {Mix(a.x, b.x, t), Mix(a.y, b.y, t)}; }
constexpr Colour Mix(Colour a, Colour b, float t) {
    return {Mix(a.r, b.r, t), Mix(a.g, b.g, t), Mix(a.b, b.b, t), Mix(a.a, b.a, t)};
}
inline constexpr Colour White{1, 1, 1, 1}, Black{0, 0, 0, 1}, Clear{0, 0, 0, 0};

// Where a point of an object's own space lies in its parent's: turned and scaled by (xAxis, yAxis), then moved.
struct Transform {
    Vec2 xAxis{1, 0}, yAxis{0, 1}, move;
    bool operator==(const Transform&) const = default;
    static Transform Moving(Vec2 by) { return {{1, 0}, {0, 1}, by}; }
    static Transform Of(Vec2 move, float degrees, Vec2 scale) {      // degrees turn clockwise
        const float a = degrees * 3.14159265f / 180, c = std::cos(a), s = std::sin(a);
        return {Vec2{c, s} * scale.x, Vec2{-s, c} * scale.y, move};
    }
    Vec2 Turn(Vec2 p) const { return xAxis * p.x + yAxis * p.y; }
    Vec2 operator()(Vec2 p) const { return Turn(p) + move; }
    friend Transform operator*(const Transform& outer, const Transform& inner) {
        return {outer.Turn(inner.xAxis), outer.Turn(inner.yAxis), outer(inner.move)};
    }
    Transform Inverse() const {
        const float d = xAxis.x * yAxis.y - xAxis.y * yAxis.x, k = d == 0 ? 0 : 1 / d;
        Transform t{{yAxis.y * k, -xAxis.y * k}, {-yAxis.x * k, xAxis.x * k}, {}};
        t.move = -t.Turn(move);
        return t;
    }
};

}  // namespace engine
