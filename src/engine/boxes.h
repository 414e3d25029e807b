#pragma once
#include <array>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/object.h"
#include "engine/painter.h"

// A table with small boxes on it, seen by one fixed camera.
namespace engine {

// x grows to the right, y away from the player, z upwards; the table lies at z = 0.
struct Point3 {
    float x = 0, y = 0, z = 0;
    friend constexpr Point3 operator+(Point3 a, Point3 b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
    friend constexpr Point3 operator-(Point3 a, Point3 b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
    friend constexpr Point3 operator*(Point3 a, float k) { return {a.x * k, a.y * k, a.z * k}; }
    friend constexpr bool operator==(Point3, Point3) = default;
};
constexpr Point3 Mix(Point3 from, Point3 to, float t) { return from + (to - from) * t; }

struct Camera {
    Point3 eye, lookAt;
    float zoom = 1000;  // canvas units that one table unit takes at a distance of one
    Point centre;       // where lookAt is seen, on the table's own rectangle
};

// A place on the table. Everything below it in the tree moves and turns with it.
class Solid : public Object {
public:
    explicit Solid(std::string_view n = "", Point3 where = {}, float turn = 0) : Object(n), at(where), yaw(turn) {}
    Point3 at;
    float yaw = 0;  // degrees, counter-clockwise seen from above: 90 faces the player on the right
};

struct BoxLook {
    Point3 size{0.26f, 0.35f, 0.19f};  // width and height of the face, thickness
    std::string face, back;            // pictures; an empty name leaves the side's plain colour
    Colour body = Colour::Hex(0xf4ecd8), rear = Colour::Hex(0xd18a2a);
    float rearShare = 0.4f;  // of the thickness
    Colour edge = Clear;     // of a line around each side
};

// A box rests on the table, or `at.z` above it, however it is turned.
class Box : public Solid {
public:
    Box(std::string_view n, const BoxLook& l, Point3 where = {}, float turn = 0) : Solid(n, where, turn), look(l) {}
    BoxLook look;
    float tilt = 0;  // degrees: 0 lies face up, 90 stands and shows its face to the player, 180 lies face down
    Colour tint;
    bool shadow = true;
};

// Put solids and boxes below it. Other objects below it are drawn as usual, above all boxes.
class BoxTable : public Object {
public:
    BoxTable(std::string_view n, Place p, const Camera& portrait, const Camera& landscape)
        : Object(n, p), cameras{portrait, landscape} {}
    // A copy draws into a picture of its own.
    BoxTable(const BoxTable& other) : Object(other), cameras(other.cameras) {}
    void Draw(Painter& painter) override;

    std::array<Camera, 2> cameras;
    bool restless = false;  // its boxes never lie still: keeping a picture of them would be work in vain
    Colour shade = Colour::Hex(0x000000, 0.42f);

    Point Project(Point3 point) const;                   // from the table to this object's local units
    std::optional<Point3> OnTable(Point canvas) const;   // the table's point that is seen there
    Box* Pick(Point canvas) const;                       // the box that is seen there
    std::array<Point, 4> Outline(const Box& box) const;  // the corners of the side that shows most, in local units

private:
    struct Seen;
    const Camera& View() const;
    std::vector<Seen> Look() const;  // the far ones first
    Painter::Layer kept;
};

}  // namespace engine
