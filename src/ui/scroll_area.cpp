#include "ui/scroll_area.h"

#include <algorithm>

#include "engine/stage.h"
#include "ui/theme.h"

namespace ui {

using namespace engine;

namespace {

constexpr float fadeHeight = 22;

const BoxStyle* LookOf(const Object& object) {
    if (const auto* panel = dynamic_cast<const Panel*>(&object)) return &panel->style;
    const auto* stack = dynamic_cast<const Stack*>(&object);
    return stack && stack->style.look ? &*stack->style.look : nullptr;
}

// What is seen behind an object, at that height of the canvas.
Colour Behind(const Object* object, float y, float canvasHeight) {
    if (!object) return Mix(theme::ground.top, theme::ground.bottom, y / canvasHeight);
    const Colour further = Behind(object->Parent(), y, canvasHeight);
    const BoxStyle* look = LookOf(*object);
    if (!look) return further;
    const Rect at = object->CanvasBounds();
    const Colour own = Mix(look->top, look->bottom, std::clamp((y - at.y) / std::max(1.f, at.height), 0.f, 1.f));
    return Mix(further, {own.r, own.g, own.b, 1}, own.a);
}

}  // namespace

ScrollArea::ScrollArea(const StackStyle& ofContent) : ScrollView("list", Place{}) {
    Content().style = ofContent;
    above = &Add<Panel>("above", Both(Spot::At({0.5f, 0}, 0, 0, 0, fadeHeight, {1, 0})), theme::bare);
    below = &Add<Panel>("below", Both(Spot::At({0.5f, 1}, 0, 0, 0, fadeHeight, {1, 0})), theme::bare);
}

void ScrollArea::OnLateFrame() {
    ScrollView::OnLateFrame();
    const auto fade = [this](Panel& edge, Colour BoxStyle::* outside, float y, float hidden) {
        edge.alpha = std::clamp(hidden / fadeHeight, 0.f, 1.f);
        if (edge.alpha == 0) return;
        const Colour colour = Behind(Parent(), y, GetStage().CanvasSize().y);
        edge.style.top = edge.style.bottom = colour.Faded(0);
        edge.style.*outside = colour;
    };
    const Rect at = CanvasBounds();
    fade(*above, &BoxStyle::top, at.y, Position().y);
    fade(*below, &BoxStyle::bottom, at.Bottom(), Most().y - Position().y);
}

}  // namespace ui
