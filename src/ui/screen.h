#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/widgets.h"

namespace ui {

class ChoiceBar;

// The frame that every screen outside the table has: its ground, a bar with the title and the way back, and room for
// what it shows.
//     Screen& screen = scene.Add<Screen>("設定", "Title");
//     screen.Body().Add<...>
class Screen : public engine::Object {
public:
    // Back leads to that scene, if one is named.
    explicit Screen(std::string_view title, std::string_view backTo = "");
    engine::Button& Back() { return Need<engine::Button>("back"); }
    engine::Text& Title() { return Need<engine::Text>("title"); }
    engine::Object& Body() { return Need("body"); }
    engine::Object& BarEnd() { return Need("barEnd"); }  // a row for a few buttons at the end of the bar

    // Above the body, which makes room for them.
    ChoiceBar& AddTabs(const std::vector<std::string>& labels);
    // One for each child that the body has, with its name; the chosen one is shown.
    ChoiceBar& AddTabs();

    static constexpr float barHeight = 54;
};

// Where there is more to come, its content fades away into the panel that it lies on, or into the ground of the screen.
class ScrollArea : public engine::ScrollView {
public:
    explicit ScrollArea(std::string_view n, engine::Place p = {});
    ScrollArea(const ScrollArea&) = delete;

protected:
    void OnLateFrame() override;

private:
    engine::Panel *above, *below;
};

}  // namespace ui
