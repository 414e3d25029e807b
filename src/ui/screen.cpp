#include "ui/screen.h"

#include "engine/layout.h"
#include "ui/controls.h"
#include "ui/theme.h"

namespace ui {

using namespace engine;

Screen::Screen(std::string_view title) : Object("screen") {
    Add<Panel>("ground", Place{}, theme::ground);
    auto& bar = Add<Panel>("bar", Both(Spot::At({0.5f, 0}, 0, 0, 0, barHeight, {1, 0})), theme::bar);
    bar.Add<Panel>("line", Both(Spot::At({0.5f, 1}, 0, 0, 0, 1, {1, 0})), BoxStyle::Plain(theme::goldDeep.Faded(0.8f)));
    AddSignButton(bar, "back", Both(Spot::At({0, 0.5f}, 10, 0, 44, 38)), "back").Attach<BackKey>();
    TextStyle style = theme::brush;
    style.shrink = true;
    bar.Add<Text>("title", Both({.width = -220, .height = -8, .stretch = {1, 1}}), title, style);
    auto& end = bar.Add<Object>("barEnd", Both(Spot::At({1, 0.5f}, -10, 0, 100, 38)));
    end.Attach<Row>(theme::gap, Align::End);
    Add<Object>("body",
                Place{.portrait = {.y = barHeight / 2, .width = -24, .height = -barHeight - 16, .stretch = {1, 1}},
                      .landscape = {.y = barHeight / 2, .width = -40, .height = -barHeight - 16, .stretch = {1, 1}}});
}

}  // namespace ui
