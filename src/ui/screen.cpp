#include "ui/screen.h"

#include "engine/layout.h"
#include "ui/controls.h"
#include "ui/theme.h"

namespace ui {

using namespace engine;

Screen::Screen(std::string_view title) : Object("screen") {
    Add<Panel>("ground", Place{}, theme::ground);
    auto& bar = Add<Panel>("bar", Both({.height = barHeight, .anchor = {0.5f, 0}, .pivot = {0.5f, 0}, .stretch = {1, 0}}), theme::bar);
    bar.Add<Panel>("line", Both({.height = 1, .anchor = {0.5f, 1}, .pivot = {0.5f, 1}, .stretch = {1, 0}}), BoxStyle::Plain(theme::goldDeep.Faded(0.8f)));
    AddSignButton(bar, "back", Both({.x = 10, .width = 44, .height = 38, .anchor = {0, 0.5f}, .pivot = {0, 0.5f}}), "back");
    TextStyle style = theme::brush;
    style.shrink = true;
    bar.Add<Text>("title", Both({.width = -220, .height = -8, .stretch = {1, 1}}), title, style);
    auto& end = bar.Add<Object>("barEnd", Both({.x = -10, .width = 100, .height = 38, .anchor = {1, 0.5f}, .pivot = {1, 0.5f}}));
    end.Attach<Row>(theme::gap, Align::End);
    Add<Object>("body", Place{.portrait = {.y = barHeight / 2, .width = -24, .height = -barHeight - 16, .stretch = {1, 1}},
                              .landscape = {.y = barHeight / 2, .width = -40, .height = -barHeight - 16, .stretch = {1, 1}}});
}

}  // namespace ui
