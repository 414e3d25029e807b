#include "engine/boxes.h"

#include <algorithm>
#include <numbers>

#include "engine/stage.h"

namespace engine {
namespace {

float Dot(Point3 a, Point3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
Point3 Cross(Point3 a, Point3 b) { return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x}; }
Point3 Unit(Point3 a) { return a * (1 / std::sqrt(Dot(a, a))); }

struct Turn {  // around the vertical
    float cos = 1, sin = 0;
    static Turn Of(float degrees) {
        const float a = degrees * std::numbers::pi_v<float> / 180;
        return {std::cos(a), std::sin(a)};
    }
    Point3 operator()(Point3 p) const { return {cos * p.x - sin * p.y, sin * p.x + cos * p.y, p.z}; }
    Turn operator*(Turn o) const { return {cos * o.cos - sin * o.sin, sin * o.cos + cos * o.sin}; }
};

struct Eye {
    explicit Eye(const Camera& camera, Point corner)
        : at(camera.eye),
          forward(Unit(camera.lookAt - camera.eye)),
          right(Unit(Cross(forward, {0, 0, 1}))),
          up(Cross(right, forward)),
          zoom(camera.zoom),
          centre(corner + camera.centre) {}
    Point operator()(Point3 p) const {
        const Point3 d = p - at;
        const float k = zoom / std::max(0.01f, Dot(d, forward));
        return {centre.x + Dot(d, right) * k, centre.y - Dot(d, up) * k};
    }
    Point3 at, forward, right, up;
    float zoom;
    Point centre;
};

bool Contains(const std::array<Point, 4>& quad, Point p) {
    int left = 0;
    for (std::size_t i = 0; i < 4; i++) {
        const Point a = quad[i], b = quad[(i + 1) % 4];
        left += (b.x - a.x) * (p.y - a.y) - (b.y - a.y) * (p.x - a.x) > 0;
    }
    return left == 0 || left == 4;
}

}  // namespace

// A box in the space of the table: its centre and its half axes, `out` leaving the face.
struct BoxTable::Seen {
    Box* box;
    Point3 centre, right, up, out;
    float distance;

    struct Side {
        Point3 out, right, up;  // as one sees it from outside
        std::array<Point, 4> Corners(const Seen& of, const Eye& eye) const {
            const Point3 m = of.centre + out;
            return {eye(m - right + up), eye(m + right + up), eye(m + right - up), eye(m - right - up)};
        }
    };
    bool Shows(Point3 direction, const Eye& eye) const { return Dot(centre + direction - eye.at, direction) < 0; }
    // The four around the thickness with `up` towards the face, then the back and the face.
    std::array<Side, 6> Sides() const {
        return {{{right, up, out},
                 {right * -1, up, out},
                 {up, right, out},
                 {up * -1, right, out},
                 {out * -1, right * -1, up},
                 {out, right, up}}};
    }
    void Draw(Painter& painter, const Eye& eye) const;
    void DrawShadow(Painter& painter, const Eye& eye, Colour colour) const;
    float Unit(const Eye& eye) const { return eye.zoom / std::sqrt(distance); }  // canvas units in a table unit
};

void BoxTable::Seen::Draw(Painter& painter, const Eye& eye) const {
    const BoxLook& look = box->look;
    const auto sides = Sides();
    const auto light = [&](const Side& side) {
        const Point3 normal = engine::Unit(side.out);
        const float l = 0.80f + 0.20f * std::max(0.f, normal.z) + 0.08f * std::max(0.f, -normal.y) - 0.05f * normal.x;
        return Colour{l, l, l} * box->tint;
    };
    for (std::size_t i = 0; i < 4; i++) {
        const Side& side = sides[i];
        if (!Shows(side.out, eye)) continue;
        const auto c = side.Corners(*this, eye);
        const Colour body = look.body * light(side), rear = look.rear * light(side);
        // Two soft edges in one place let the ground shine through, so there is a line below each that two sides share.
        const auto seam = [&](Point3 direction, Point a, Point b, Colour colour) {
            if (!Shows(direction, eye)) return;
            const Point way = (b - a) * (1 / ((b - a).Length() + 0.01f)),
                        wide = Point{-way.y, way.x} * painter.PixelSize();
            const Point from = a + way * painter.PixelSize(), to = b - way * painter.PixelSize();
            painter.Area({from + wide, to + wide, to - wide, from - wide}, colour);
        };
        seam(side.up, c[0], c[1], body);
        seam(side.up * -1, c[2], c[3], rear);
        if (i < 2) {
            seam(side.right, c[1], c[2], rear);
            seam(side.right * -1, c[3], c[0], rear);
        }
        const float share = look.rearShare;
        painter.Area({c[0], c[1], c[2], c[3]}, body);
        painter.Area({Mix(c[3], c[0], share), Mix(c[2], c[1], share), c[2], c[3]}, rear);
    }
    for (const bool face : {false, true}) {
        const Side& side = sides[face ? 5 : 4];
        if (!Shows(side.out, eye)) continue;
        const auto c = side.Corners(*this, eye);
        const Point corners[4] = {c[0], c[1], c[2], c[3]};
        painter.Area(corners, (face ? look.body : look.rear) * light(side));
        if (const std::string& picture = face ? look.face : look.back; !picture.empty())
            painter.Quad(picture, corners, light(side));
    }
    if (look.edge.a == 0) return;
    for (const Side& side : sides)
        if (Shows(side.out, eye)) painter.Line(side.Corners(*this, eye), 0.009f * Unit(eye), look.edge, true);
}

void BoxTable::Seen::DrawShadow(Painter& painter, const Eye& eye, Colour colour) const {
    // The higher the box, the softer, fainter and further away.
    const float lift = std::max(0.f, centre.z - std::abs(up.z) - std::abs(out.z)), away = 0.018f + lift * 0.25f;
    const Point3 foot{centre.x + away, centre.y - away, 0}, side = std::abs(out.z) > std::abs(up.z) ? up : out;
    const Point3 r{right.x, right.y, 0}, u{side.x, side.y, 0};
    painter.Area({eye(foot - r + u), eye(foot + r + u), eye(foot + r - u), eye(foot - r - u)},
                 colour.Faded(1 / (1 + 3 * lift)), (0.035f + lift * 0.3f) * Unit(eye));
}

const Camera& BoxTable::View() const { return cameras[GetStage().IsPortrait() ? 0 : 1]; }

std::vector<BoxTable::Seen> BoxTable::Look() const {
    std::vector<Seen> seen;
    const Point3 eye = View().eye;
    const auto visit = [&](const auto& self, const Object& parent, Point3 origin, Turn turn) -> void {
        for (const auto& child : parent.Children()) {
            auto* solid = dynamic_cast<Solid*>(child.get());
            if (!solid || !solid->IsActive()) continue;
            const Point3 at = origin + turn(solid->at);
            const Turn turned = solid->yaw == 0 ? turn : turn * Turn::Of(solid->yaw);
            if (auto* box = dynamic_cast<Box*>(solid)) {
                const Turn tilt = Turn::Of(box->tilt);
                const Point3 half = box->look.size * 0.5f;
                Seen one{box,
                         at,
                         turned({half.x, 0, 0}),
                         turned({0, half.y * tilt.cos, half.y * tilt.sin}),
                         turned({0, -half.z * tilt.sin, half.z * tilt.cos}),
                         0};
                one.centre.z += std::abs(one.up.z) + std::abs(one.out.z);
                const Point3 d = one.centre - eye;
                one.distance = Dot(d, d);
                seen.push_back(one);
            }
            self(self, *solid, at, turned);
        }
    };
    visit(visit, *this, {}, {});
    std::ranges::sort(seen, std::greater(), &Seen::distance);
    return seen;
}

void BoxTable::Draw(Painter& painter) {
    const Eye eye(View(), Bounds().Corner());
    const std::vector<Seen> boxes = Look();
    const auto draw = [&] {
        for (const Seen& one : boxes)
            if (one.box->shadow) one.DrawShadow(painter, eye, shade);
        for (const Seen& one : boxes) one.Draw(painter, eye);
    };
    if (restless)
        draw();
    else
        painter.Keep(kept, draw);
}

Point BoxTable::Project(Point3 point) const { return Eye(View(), Bounds().Corner())(point); }

std::optional<Point3> BoxTable::OnTable(Point canvas) const {
    const Eye eye(View(), Bounds().Corner());
    const Point d = ToCanvas().Inverse()(canvas) - eye.centre;
    const Point3 ray = eye.forward * eye.zoom + eye.right * d.x - eye.up * d.y;
    if (ray.z >= 0) return {};
    return eye.at + ray * (-eye.at.z / ray.z);
}

Box* BoxTable::Pick(Point canvas) const {
    const Eye eye(View(), Bounds().Corner());
    const Point p = ToCanvas().Inverse()(canvas);
    const std::vector<Seen> boxes = Look();
    for (auto one = boxes.rbegin(); one != boxes.rend(); ++one)
        for (const auto& side : one->Sides())
            if (one->Shows(side.out, eye) && Contains(side.Corners(*one, eye), p)) return one->box;
    return nullptr;
}

std::array<Point, 4> BoxTable::Outline(const Box& box) const {
    const Eye eye(View(), Bounds().Corner());
    std::array<Point, 4> best{};
    float most = 0;
    for (const Seen& one : Look()) {
        if (one.box != &box) continue;
        for (const auto& side : one.Sides()) {
            if (!one.Shows(side.out, eye)) continue;
            const auto c = side.Corners(one, eye);
            const Point a = c[2] - c[0], b = c[3] - c[1];
            const float area = std::abs(a.x * b.y - a.y * b.x);
            if (area > most) {
                most = area;
                best = c;
            }
        }
    }
    return best;
}

}  // namespace engine
