#include "ui/screen.h"

#include "engine/animation.h"
#include "ui/buttons.h"
#include "ui/theme.h"

namespace ui {

using namespace engine;

Screen::Screen(std::string_view heading, SceneName backTo) : Object("screen") {
    touchable = true;
    Add<Panel>(theme::ground);
    Column& all = Add<Column>();
    Row& bar = all.Add<Row>(theme::screenBar);
    barStart = &bar.Add<Row>(Grow(), theme::tight);
    back = &AddSignButton(*barStart, "back");
    back->Attach<BackKey>();
    if (backTo != SceneName::None) back->clicked.Subscribe(*this, [this, backTo] { GoTo(*this, backTo); });
    title = &bar.Add<Text>(theme::brush.OneLine(), heading);
    barEnd = &bar.Add<Row>(Grow().LeastWidth(theme::touch), theme::gap, Align::End);
    all.Add<Panel>(Height(theme::hair), BoxStyle::Plain(theme::goldDeep.Faded(0.8f)));
    body = &all.Add<Column>(Grow(), theme::screenBody).Add<Column>(Grow(), theme::gap);
}

void Screen::LieOver() {
    Start(TweenReal(theme::eased, [this](float t) { alpha = t; }));
    back->clicked.Subscribe(*this, [this] { Destroy(); });
}

ChoiceBar& Screen::Tabs() {
    if (!tabs) (tabs = &body->Parent()->Add<ChoiceBar>())->MoveToBack();
    return *tabs;
}

}  // namespace ui
