#include "table/view/table_edge.h"

#include <array>

#include "engine/stage.h"
#include "table/view/places.h"
#include "ui/theme.h"

namespace table {

using namespace engine;
namespace theme = ui::theme;

namespace {

constexpr float RailWidth = 0.17f, RailHeight = 0.11f;

// A rectangle around the middle of the table.
struct Ring {
    float side, far, near;
    Ring Grown(float by) const { return {side + by, far + by, near + by}; }
    // Clockwise from the far left one.
    std::array<Point, 4> Corners(const BoxTable& boxes, float z = 0) const {
        return {boxes.Project({-side, far, z}), boxes.Project({side, far, z}), boxes.Project({side, -near, z}),
                boxes.Project({-side, -near, z})};
    }
};

// The table has the shape of the screen.
constexpr Ring UprightCloth{2.29f, 2.47f, 4.9f}, WideCloth{3.87f, 2.34f, 2.82f};

void FillBetween(Painter& painter, const std::array<Point, 4>& a, const std::array<Point, 4>& b, Colour colour,
                 float blur = 0) {
    for (std::size_t i = 0; i < 4; i++) painter.Area({a[i], a[(i + 1) % 4], b[(i + 1) % 4], b[i]}, colour, blur);
}

// In strips across the window, each cut off under the rails.
void DrawFloor(Painter& painter, const std::array<Point, 4>& table) {
    constexpr float Strip = 48;
    const Rect all = painter.Surroundings().Grown(2);
    const float top = table[0].y, bottom = table[3].y;
    const auto part = [&](float y, Rect shown) {
        if (shown.width <= 0 || shown.height <= 0) return;
        painter.Save();
        painter.Clip(shown);
        painter.Image("tables/floor", {all.x, y - 1, all.width, Strip + 2});
        painter.Restore();
    };
    for (float y = top - Strip; y + Strip > all.y; y -= Strip) part(y, {all.x, y, all.width, Strip});
    for (float y = bottom; y < all.Bottom(); y += Strip) part(y, {all.x, y, all.width, Strip});
    for (float y = top; y < bottom; y += Strip) {
        const float along = (y + Strip / 2 - top) / (bottom - top), height = std::min(Strip, bottom - y);
        const float left = Mix(table[0].x, table[3].x, along), right = Mix(table[1].x, table[2].x, along);
        part(y, {all.x, y, left - all.x, height});
        part(y, {right, y, all.Right() - right, height});
    }
}

void DrawRails(Painter& painter, const BoxTable& boxes, Ring cloth) {
    const Ring outer = cloth.Grown(RailWidth);
    const auto foot = cloth.Corners(boxes), lip = cloth.Corners(boxes, RailHeight);
    FillBetween(painter, foot, cloth.Grown(-0.05f).Corners(boxes), theme::shade, 7);
    FillBetween(painter, outer.Corners(boxes), outer.Grown(0.12f).Corners(boxes, -0.1f), theme::shade, 10);
    FillBetween(painter, outer.Corners(boxes, RailHeight), outer.Corners(boxes, -0.1f), theme::railSide);
    FillBetween(painter, lip, foot, theme::railSide);

    const auto at = [&](float x, float y) { return boxes.Project({x, y, RailHeight}); };
    const float in = cloth.side, out = outer.side;
    for (const float x : {-1.f, 1.f})
        painter.Quad("tables/rail", {at(x * out, -cloth.near), at(x * out, cloth.far), at(x * in, cloth.far),
                                     at(x * in, -cloth.near)});
    for (const auto [inside, outside] : {std::pair{cloth.far, outer.far}, {-cloth.near, -outer.near}}) {
        painter.Quad("tables/rail", {at(-in, outside), at(in, outside), at(in, inside), at(-in, inside)});
        for (const float x : {-1.f, 1.f})
            painter.Quad("tables/corner",
                         {at(x * out, outside), at(x * in, outside), at(x * in, inside), at(x * out, inside)});
    }
}

// Where the cloth of the middle meets that of the four seats.
void DrawSeams(Painter& painter, const BoxTable& boxes, bool portrait) {
    const Point reach = CentreReach(portrait);
    const Ring middle{reach.x, reach.y, reach.y};
    const auto from = middle.Corners(boxes), to = middle.Grown(1.1f).Corners(boxes);
    const auto line = [&](Point a, Point b) {
        const Point across = Point{a.y - b.y, b.x - a.x} * (0.5f / (b - a).Length());
        painter.Area({a - across, b - across, b + across, a + across}, theme::seam);
    };
    for (std::size_t i = 0; i < 4; i++) {
        line(from[i], to[i]);
        line(to[i], to[(i + 1) % 4]);
    }
}

}  // namespace

void TableEdge::Draw(Painter& painter) {
    const bool portrait = GetStage().IsPortrait();
    const Ring cloth = portrait ? UprightCloth : WideCloth;
    DrawSeams(painter, boxes, portrait);
    DrawFloor(painter, cloth.Grown(RailWidth / 2).Corners(boxes, RailHeight));
    DrawRails(painter, boxes, cloth);
}

}  // namespace table
