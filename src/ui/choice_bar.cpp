#include "ui/choice_bar.h"

#include <algorithm>

#include "ui/buttons.h"
#include "ui/theme.h"

namespace ui {

using namespace engine;

namespace {

constexpr float inset = 3;

// Looks smaller than it is to a finger, so that the tray shows around it.
class Inset : public Toggle {
public:
    using Toggle::Toggle;
    void Draw(Painter& painter) override {
        painter.Box(Bounds().Grown(-inset), IsHeld() ? Look().pressed : Look().normal);
        painter.Text(label, Bounds().Grown(-2 * inset), interactable ? Look().label : Look().disabledLabel);
    }
};

}  // namespace

ChoiceBar::ChoiceBar(const std::vector<std::string>& labels, Look l) : Row(0, Align::Start, Align::Fill), look(l) {
    name = look == Tabs ? "tabs" : "choices";
    if (look == Values) style.look = theme::tray;
    Attach<ToggleGroup>().chosen.Subscribe(*this, [this](Toggle& toggle) {
        const int index = int(std::ranges::find(choices, &toggle) - choices.begin());
        if (index == chosen) return;
        chosen = index;
        changed.Send(chosen);
    });
    for (const std::string& label : labels) AddChoice(label);
}

Toggle& ChoiceBar::AddChoice(std::string_view label) {
    Toggle& choice = look == Tabs ? Add<Toggle>(Grow(), theme::tab, theme::tabOn, label)
                                  : Add<Inset>(Grow(), theme::choice, theme::choiceOn, look == Values ? label : "");
    choice.Attach<ClickSound>();
    if (look == Values)
        choice.SetSizing(Grow().LeastWidth(MeasureText(label, theme::onTab).x + theme::wide + 2 * inset));
    if (look == Pictures) choice.Add<Image>("picture", Both(Spot::Full(inset + theme::tight)), label);
    if (look == Tabs) {
        auto& mark = choice.Add<Panel>("mark", Both(Spot::At({0.5f, 1}, 0, 0, -theme::margin, 3, {1, 0})),
                                       BoxStyle::Plain(theme::gold, 1.5f));
        mark.Attach<ToggleMark>();
        mark.SetActive(false);
    }
    choices.push_back(&choice);
    return choice;
}

void ChoiceBar::AddChoice(std::string_view label, Object& page) {
    page.SetActive(false);
    changed.Subscribe(page, [&page, index = Count()](int now) { page.SetActive(now == index); });
    AddChoice(label);
}

void ChoiceBar::Choose(int index) {
    if (index < 0 || index >= Count()) return;
    for (Toggle* choice : choices)
        if (choice != &Choice(index)) choice->on = false;
    Choice(index).on = true;
    if (std::exchange(chosen, index) != index) changed.Send(index);  // toggles tell nothing until they are shown
}

}  // namespace ui
