#pragma once
#include <string_view>

#include "engine/widgets.h"
#include "ui/choice_bar.h"
#include "ui/scenes.h"
#include "ui/scroll_area.h"

namespace ui {

// The frame that every screen outside the table has: its ground, a bar with the title and the way back, and room for
// what it shows.
//     Screen& screen = scene.Add<Screen>("設定", SceneName::Title);
//     screen.Body().Add<...>
class Screen : public engine::Object {
public:
    // Back leads to that scene, if one is named.
    explicit Screen(std::string_view heading, SceneName backTo = SceneName::None);
    Screen(const Screen&) = delete;
    void LieOver();  // fades in over what its scene shows; back takes it away

    engine::Button& Back() { return *back; }
    engine::Text& Title() { return *title; }
    // Each for a few buttons.
    engine::Row& BarStart() { return *barStart; }
    engine::Row& BarEnd() { return *barEnd; }
    engine::Column& Body() { return *body; }
    ChoiceBar& Tabs();  // above the body, from their first use on

    // A tab, and what fills the body while it is chosen. The first one is.
    template <std::derived_from<engine::Object> Page, class... Args>
    Page& AddPage(std::string_view label, Args&&... args) {
        Page& page = body->Add<Page>(engine::Grow(), std::forward<Args>(args)...);
        Tabs().AddChoice(label, page);
        if (tabs->Count() == 1) tabs->Choose(0);
        return page;
    }

private:
    engine::Button* back;
    engine::Text* title;
    engine::Row *barStart, *barEnd;
    engine::Column* body;
    ChoiceBar* tabs = nullptr;
};

}  // namespace ui
