/*
 * Draws a stage once, walks its tree of objects and returns a sentence for each fault. Drawing
 * reports the texts through a callback; CollectFront then gathers the objects that matter, and
 * each is checked for its place, its picture and, if it is a control, its reach. Checking the
 * reach scrolls views, so their positions are noted before and put back after.
 */
#include "screens/faults.h"

#include "support/sight.h"
#include "ui/theme.h"

namespace screens {
namespace {

using namespace engine;

// Tries the object's text, picture and own name, then the first text below it, and at last climbs
// to the parent. Some ancestor must have one of these, as the climb ends only there.
std::string Called(Object& object) {
    if (const auto* text = dynamic_cast<Text*>(&object)) return '"' + text->text + '"';
    if (const auto* image = dynamic_cast<Image*>(&object)) return '"' + image->sprite + '"';
    if (!object.name.empty()) return '"' + object.name + '"';
    for (const Text* text : object.All<Text>())
        if (!text->text.empty()) return "what holds \"" + text->text + '"';
    return "a part of " + Called(*object.Parent());
}

// In the order of drawing, from the last thing on that keeps all touches from what lies below it.
void CollectFront(Object& object, std::vector<Object*>& front) {
    // A hidden object takes its whole subtree with it.
    if (!object.IsActive() || object.alpha <= 0) return;
    const Point size = object.CanvasBounds().Size(), canvas = object.GetStage().CanvasSize();
    // Clearing also drops the cover's own parents, which were listed before it.
    if (object.touchable && !object.inert && size.x >= canvas.x && size.y >= canvas.y) front.clear();
    front.push_back(&object);
    for (const auto& child : object.Children()) CollectFront(*child, front);
}

// One inert ancestor is enough to switch a control off.
bool IsControl(Object& object) {
    for (const Object* above = &object; above; above = above->Parent())
        if (above->inert) return false;
    return object.touchable && (object.Get<Button>() || object.Get<Slider>() || object.Get<InputField>());
}

// Empty if a finger can have it.
std::string TouchFault(Object& control) {
    Stage& stage = control.GetStage();
    const Point canvas = stage.CanvasSize();
    if (control.Size().x >= canvas.x && control.Size().y >= canvas.y) return {};  // a cover
    // Must come before the bounds are read, since scrolling moves them.
    sight::ScrollTo(control);
    const Rect at = control.CanvasBounds();
    // The corners are taken one unit inside, so a control flush with the canvas edge passes.
    if (!sight::OnCanvas(stage, at.Grown(-1).Corner()) || !sight::OnCanvas(stage, {at.Right() - 1, at.Bottom() - 1}))
        return " is off the canvas";
    constexpr float Half = ui::theme::touch / 2 - 1;
    for (const Point way : {Point{0, 0}, Point{-1, 0}, Point{1, 0}, Point{0, -1}, Point{0, 1}}) {
        // Tries the centre and a point to each side. With 44 units Half is 21: a control 200 wide
        // is tried 98 from its centre, one 20 wide at 21, which is beyond its own edge.
        const Point touch = at.Centre() + way * Point{std::max(Half, at.width / 2 - 2), Half};
        if (!sight::OnCanvas(stage, touch)) continue;
        Object* top = stage.TouchableAt(touch);
        if (sight::IsWithin(top, control)) continue;
        // If nothing or an ancestor takes the touch, the control is too small there; any other
        // object covers it.
        return top && !sight::IsWithin(&control, *top) ? " is covered by " + Called(*top) : " has no 44 units to touch";
    }
    return {};
}

bool LeavesItsParent(const Object& object) {
    if (!object.IsArranged() || object.Parent()->clips) return false;
    const Spot& spot = object.CurrentSpot();
    // The spot marks the pivot, not the corner: at x 50 with pivot 0.5 and width 100 the corner is
    // 0, and a parent 90 wide is exceeded by 10. One unit is tolerated.
    const Point corner = Point{spot.x, spot.y} - spot.pivot * object.Size();
    const Point over = corner + object.Size() - object.Parent()->Size();
    return std::max({-corner.x, -corner.y, over.x, over.y}) > 1;
}

}  // namespace

std::vector<std::string> Faults(Stage& stage) {
    std::vector<std::string> faults;
    Painter painter;
    painter.textDrawn = [&faults](std::string_view text, Point excess, float size) {
        constexpr float Legible = 7.5f, Leading = 0.45f;  // a line is that much higher than its type, and blank there
        if (excess.x > 1 || excess.y > Leading * size + 1)
            faults.push_back('"' + std::string(text) + "\" leaves its box");
        // The length is in bytes: one kanji has three in UTF-8 and is checked, two Latin letters
        // are not.
        if (size < Legible && text.size() > 2) faults.push_back('"' + std::string(text) + "\" is too small to read");
    };
    painter.Begin(int(stage.CanvasSize().x), int(stage.CanvasSize().y), stage.CanvasSize());
    stage.Draw(painter);

    std::vector<Object*> front;
    // The scene goes first, so a cover among the lasting objects clears what was gathered from it.
    CollectFront(stage.Scene(), front);
    CollectFront(stage.Lasting(), front);
    std::vector<std::pair<ScrollView*, Point>> scrolled;
    for (Object* object : front)
        if (auto* view = dynamic_cast<ScrollView*>(object)) scrolled.emplace_back(view, view->Position());
    for (Object* object : front) {
        if (LeavesItsParent(*object)) faults.push_back(Called(*object) + " has no room in its row or column");
        const auto* image = dynamic_cast<Image*>(object);
        if (image && !image->sprite.empty() && (image->Size().x <= 0 || image->Size().y <= 0))
            faults.push_back(Called(*object) + " has no size");
        if (!IsControl(*object)) continue;
        if (const std::string fault = TouchFault(*object); !fault.empty()) faults.push_back(Called(*object) + fault);
    }
    for (const auto& [view, position] : scrolled) view->ScrollTo(position);
    return faults;
}

}  // namespace screens
