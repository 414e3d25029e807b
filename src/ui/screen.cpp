#include "ui/screen.h"

#include <algorithm>

#include "engine/layout.h"
#include "engine/scene_change.h"
#include "engine/stage.h"
#include "ui/controls.h"
#include "ui/theme.h"

namespace ui {

using namespace engine;

namespace {

constexpr float underBar = 8, fadeHeight = 22;
constexpr float portraitMargin = 12, landscapeMargin = 20;

}  // namespace

Screen::Screen(std::string_view title, std::string_view backTo) : Object("screen") {
    Add<Panel>("ground", Place{}, theme::ground);
    auto& bar = Add<Panel>("bar", Both(Spot::At({0.5f, 0}, 0, 0, 0, barHeight, {1, 0})), theme::bar);
    bar.Add<Panel>("line", Both(Spot::At({0.5f, 1}, 0, 0, 0, 1, {1, 0})), BoxStyle::Plain(theme::goldDeep.Faded(0.8f)));
    Button& back = AddSignButton(bar, "back", Both(Spot::At({0, 0.5f}, 10, 0, 44, 38)), "back");
    back.Attach<BackKey>();
    if (!backTo.empty())
        back.clicked.Subscribe(*this,
                               [this, to = std::string(backTo)] { GetStage().Shared<SceneChange>().FadeInOut(to); });
    bar.Add<Text>("title", Both({.width = -220, .height = -8, .stretch = {1, 1}}), title, theme::brush.Shrinking());
    auto& end = bar.Add<Object>("barEnd", Both(Spot::At({1, 0.5f}, -10, 0, 100, 38)));
    end.Attach<Row>(theme::gap, Align::End);
    const auto inside = [](float margin) {
        return Spot::At({0.5f, 1}, 0, -underBar, -2 * margin, -barHeight - 2 * underBar, {1, 1});
    };
    Add<Object>("body", Place{inside(portraitMargin), inside(landscapeMargin)});
}

ChoiceBar& Screen::AddTabs(const std::vector<std::string>& labels) {
    constexpr float Height = 42;
    const auto above = [](float margin) {
        return Spot::At({0.5f, 0}, 0, barHeight + underBar, -2 * margin, Height, {1, 0});
    };
    for (Spot* spot : {&Body().place.portrait, &Body().place.landscape}) spot->height -= Height + theme::tight;
    auto& tabs = Add<ChoiceBar>("tabs", Place{above(portraitMargin), above(landscapeMargin)}, labels);
    tabs.SetOrder(Body().Order());  // found before those that a page may have
    return tabs;
}

ChoiceBar& Screen::AddTabs() {
    std::vector<std::string> labels;
    std::vector<Object*> pages;
    for (const auto& page : Body().Children()) labels.push_back(page->name), pages.push_back(page.get());
    ChoiceBar& tabs = AddTabs(labels);
    tabs.changed.Subscribe(*this, [pages](int now) {
        for (std::size_t i = 0; i < pages.size(); i++) pages[i]->SetActive(int(i) == now);
    });
    tabs.Choose(0);
    return tabs;
}

ScrollArea::ScrollArea(std::string_view n, Place p) : ScrollView(n, p) {
    Content();  // lies below what fades it
    above = &Add<Panel>("above", Both(Spot::At({0.5f, 0}, 0, 0, 0, fadeHeight, {1, 0})), BoxStyle{});
    below = &Add<Panel>("below", Both(Spot::At({0.5f, 1}, 0, 0, 0, fadeHeight, {1, 0})), BoxStyle{});
}

void ScrollArea::OnLateFrame() {
    ScrollView::OnLateFrame();
    const Panel* on = nullptr;
    for (const Object* object = Parent(); object && !on; object = object->Parent())
        on = dynamic_cast<const Panel*>(object);
    const BoxStyle& ground = on ? on->style : theme::ground;
    const float top = on ? on->ToCanvas()(on->Bounds().Corner()).y : 0;
    const float height = on ? on->Size().y : GetStage().CanvasSize().y;
    const auto fade = [&](Panel& edge, Colour BoxStyle::* outside, float hidden) {
        const float y = ToCanvas()({0, outside == &BoxStyle::top ? Bounds().y : Bounds().Bottom()}).y;
        const Colour colour = Mix(ground.top, ground.bottom, (y - top) / height);
        edge.style.top = edge.style.bottom = colour.Faded(0);
        edge.style.*outside = colour;
        edge.alpha = std::clamp(hidden / fadeHeight, 0.f, 1.f);
    };
    fade(*above, &BoxStyle::top, Position().y);
    fade(*below, &BoxStyle::bottom, Most().y - Position().y);
}

}  // namespace ui
