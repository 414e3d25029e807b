#pragma once
#include <string_view>

#include "engine/widgets.h"

namespace ui {

// The frame that every screen outside the table has: its ground, a bar with the title and the way back, and room for
// what it shows.
//     Screen& screen = scene.Add<Screen>("設定");
//     screen.Back().clicked.Subscribe(screen, [&stage] { ... });
//     screen.Body().Add<...>
class Screen : public engine::Object {
public:
    explicit Screen(std::string_view title);
    engine::Button& Back() { return Need<engine::Button>("back"); }
    engine::Text& Title() { return Need<engine::Text>("title"); }
    engine::Object& Body() { return Need("body"); }
    engine::Object& BarEnd() { return Need("barEnd"); }  // a row for a few buttons at the end of the bar

    static constexpr float barHeight = 54;
};

}  // namespace ui
