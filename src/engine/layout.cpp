#include "engine/layout.h"

#include <algorithm>

#include "engine/widgets.h"

namespace engine {

void Arrangement::Arrange() {
    std::vector<Object*> shown;
    for (const auto& child : GetObject().Children())
        if (child->IsSwitchedOn()) shown.push_back(child.get());
    const Point margin{padding.left + padding.right, padding.top + padding.bottom};
    const Point need = Place(shown, GetObject().Size() - margin);
    if (!fit) return;
    for (Spot* spot : {&GetObject().place.portrait, &GetObject().place.landscape}) {
        if (spot->stretch.x == 0) spot->width = need.x + margin.x;
        if (spot->stretch.y == 0) spot->height = need.y + margin.y;
    }
}

void Arrangement::Put(Object& child, Point corner) const {
    const Point size = child.Size();
    for (Spot* spot : {&child.place.portrait, &child.place.landscape}) {
        spot->anchor = {0, 0};
        spot->x = padding.left + corner.x + spot->pivot.x * size.x;
        spot->y = padding.top + corner.y + spot->pivot.y * size.y;
    }
}

Point Row::Place(const std::vector<Object*>& children, Point room) {
    const auto main = [this](Point p) { return downwards ? p.y : p.x; };
    const auto cross = [this](Point p) { return downwards ? p.x : p.y; };
    float length = 0, width = 0;
    for (const Object* child : children) {
        length += main(child->Size()) + (child == children.front() ? 0 : main(spacing));
        width = std::max(width, cross(child->Size()));
    }
    float at = fit ? 0 : ShareBefore(along) * (main(room) - length);
    for (Object* child : children) {
        const float side = ShareBefore(across) * ((fit ? width : cross(room)) - cross(child->Size()));
        Put(*child, downwards ? Point{side, at} : Point{at, side});
        at += main(child->Size()) + main(spacing);
    }
    return downwards ? Point{width, length} : Point{length, width};
}

Point Grid::Place(const std::vector<Object*>& children, Point room) {
    if (children.empty()) return {};
    const int count = int(children.size()),
              fitting = std::max(1, int((room.x + spacing.x + 0.01f) / std::max(1.f, cell.x + spacing.x)));
    const int wide = rows > 0 ? (count + rows - 1) / rows : columns > 0 ? columns : fitting;
    for (int i = 0; i < count; i++) {
        Object& child = *children[std::size_t(i)];
        for (Spot* spot : {&child.place.portrait, &child.place.landscape}) {
            spot->width = cell.x;
            spot->height = cell.y;
            spot->stretch = {0, 0};
        }
        const Point at{float(rows > 0 ? i / rows : i % wide), float(rows > 0 ? i % rows : i / wide)};
        Put(child, at * (cell + spacing));
    }
    const int high = rows > 0 ? std::min(rows, count) : (count + wide - 1) / wide;
    return Point{float(std::min(wide, count)), float(high)} * (cell + spacing) - spacing;
}

void FitText::Fit() {
    Object& object = GetObject();
    Point size;
    if (const Text* text = object.Get<Text>())
        size = MeasureText(text->text, text->style, most);
    else if (const Button* button = object.Get<Button>())
        size = MeasureText(button->label, button->style.label, most);
    else
        return;
    for (Spot* spot : {&object.place.portrait, &object.place.landscape}) {
        spot->width = std::ceil(size.x + 2 * margin.x);
        spot->height = std::ceil(size.y + 2 * margin.y);
    }
}

}  // namespace engine
