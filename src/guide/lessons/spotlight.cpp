#include "guide/lessons/spotlight.h"

#include <algorithm>
#include <cmath>

#include "engine/painter.h"
#include "engine/rects.h"
#include "engine/stage.h"
#include "ui/theme.h"

namespace guide {

using namespace engine;
namespace theme = ui::theme;

namespace {

constexpr float Rim = 3, PointerSize = 30, PointerBounce = 8;
constexpr BoxStyle Frame{
    .top = Clear, .bottom = Clear, .radius = theme::cornerSmall, .border = 2.5f, .borderColour = theme::gold};

// What is left of the areas without the hole.
std::vector<Rect> Without(const std::vector<Rect>& areas, Rect hole) {
    std::vector<Rect> left;
    for (const Rect area : areas) {
        const Rect cut = Overlap(area, hole);
        if (cut.width <= 0) {
            left.push_back(area);
            continue;
        }
        for (const Rect rest : {Rect{area.x, area.y, area.width, cut.y - area.y},
                                Rect{area.x, cut.Bottom(), area.width, area.Bottom() - cut.Bottom()},
                                Rect{area.x, cut.y, cut.x - area.x, cut.height},
                                Rect{cut.Right(), cut.y, area.Right() - cut.Right(), cut.height}})
            if (rest.width > 0 && rest.height > 0) left.push_back(rest);
    }
    return left;
}

Rect PointerAbove(Rect target) {
    return {target.Centre().x - PointerSize / 2, target.y - Rim - PointerSize - PointerBounce, PointerSize,
            PointerSize + PointerBounce};
}

void DrawPointer(Painter& painter, Rect room, float down) {
    Point arrow[] = {{-0.2f, 0}, {0.2f, 0}, {0.2f, 0.45f}, {0.5f, 0.45f}, {0, 1}, {-0.5f, 0.45f}, {-0.2f, 0.45f}};
    for (Point& corner : arrow) corner = corner * PointerSize + Point{room.Centre().x, room.y + down * PointerBounce};
    painter.Line(arrow, 2 * Rim, theme::ink, true);
    painter.Polygon(arrow, theme::gold.Lit(1.1f));
}

}  // namespace

std::vector<Rect> Spotlight::Holes() const {
    std::vector<Rect> holes;
    for (const auto* areas : {&lit, &targets})
        for (const Rect area : *areas) holes.push_back(area.Grown(Rim));
    return holes;
}

std::vector<Rect> Spotlight::Taken() const {
    std::vector<Rect> taken = Holes();
    if (!targets.empty()) taken.push_back(PointerAbove(targets[0]));
    return taken;
}

bool Spotlight::Hit(Point local) const {
    return std::ranges::none_of(targets, [at = ToCanvas()(local)](Rect target) { return target.Contains(at); });
}

void Spotlight::OnFrame() {
    darkness = std::clamp(darkness + (dims ? 1 : -1) * GetClock().RealDelta() / theme::eased, 0.f, 1.f);
}

void Spotlight::Draw(Painter& painter) {
    if (darkness == 0) return;
    painter.Save();
    painter.Move(ToCanvas().Inverse());
    painter.Fade(darkness);
    std::vector<Rect> dark{CanvasBounds()};
    for (const Rect hole : Holes()) dark = Without(dark, hole);
    for (const Rect area : dark) painter.Box(area, BoxStyle::Plain(theme::veil));
    for (const Rect hole : Holes()) painter.Box(hole.Grown(theme::hair), Frame);
    if (!targets.empty())
        DrawPointer(painter, PointerAbove(targets[0]), 0.5f + 0.5f * float(std::sin(GetClock().Real() * 6)));
    painter.Restore();
}

}  // namespace guide
