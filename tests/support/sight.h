#pragma once

#include <algorithm>
#include <optional>
#include <string_view>

#include "engine/stage.h"
#include "engine/widgets.h"

// What a player can see and touch of a stage.
namespace sight {

using engine::Object;

inline bool IsWithin(const Object* part, const Object& whole) {
    while (part && part != &whole) part = part->Parent();
    return part;
}

inline bool OnCanvas(const engine::Stage& stage, engine::Point at) {
    return engine::Rect{0, -stage.headroom, stage.CanvasSize().x, stage.CanvasSize().y + stage.headroom}.Contains(at);
}

inline void ScrollTo(const Object& object) {
    for (Object* above = object.Parent(); above; above = above->Parent())
        if (auto* view = dynamic_cast<engine::ScrollView*>(above)) view->Reveal(object);
}

// Where a finger meets it, once it has been scrolled to. Nothing if it is off the canvas or covered.
inline std::optional<engine::Point> Reach(const Object& object) {
    if (!object.IsActive()) return {};
    engine::Stage& stage = object.GetStage();
    stage.LayOut();
    const auto meets = [&] {
        const engine::Point at = object.CanvasCentre();
        const Object* top = OnCanvas(stage, at) ? stage.TouchableAt(at) : nullptr;
        if (IsWithin(top, object)) return true;
        return top && !object.touchable && IsWithin(&object, *top) && !dynamic_cast<const engine::ScrollView*>(top);
    };
    if (!meets()) ScrollTo(object);
    return meets() ? std::optional(object.CanvasCentre()) : std::nullopt;
}

// The topmost thing that can be reached and has that name, or is a button with these words on it.
inline Object* FindReachable(engine::Stage& stage, std::string_view word) {
    const auto answers = [word](Object& object) {
        if (object.name == word) return true;
        const auto* button = dynamic_cast<engine::Button*>(&object);
        if (!button) return false;
        const auto says = [word](const engine::Text* text) { return text->IsActive() && text->text == word; };
        return button->label == word || std::ranges::any_of(object.All<engine::Text>(), says);
    };
    const auto search = [&](const auto& self, Object& object) -> Object* {
        if (!object.IsActive() || object.inert) return nullptr;
        for (std::size_t i = object.Children().size(); i-- > 0;)
            if (Object* found = self(self, *object.Children()[i])) return found;
        return answers(object) && Reach(object) ? &object : nullptr;
    };
    Object* found = search(search, stage.Lasting());
    return found ? found : search(search, stage.Scene());
}

// Whether these words stand in a text or on a button that is shown.
inline bool Says(engine::Stage& stage, std::string_view words) {
    for (Object* root : {&stage.Scene(), &stage.Lasting()}) {
        for (const auto* text : root->All<engine::Text>())
            if (text->IsActive() && text->text.find(words) != words.npos) return true;
        for (const auto* button : root->All<engine::Button>())
            if (button->IsActive() && button->label.find(words) != words.npos) return true;
    }
    return false;
}

}  // namespace sight
