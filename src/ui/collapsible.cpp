#include "ui/collapsible.h"

#include "engine/animation.h"
#include "ui/buttons.h"
#include "ui/theme.h"

namespace ui {

using namespace engine;

Collapsible::Collapsible(std::string_view title, const ButtonStyle& look) : Column(theme::tight) {
    head = &AddButton(*this, LeastHeight(theme::touch), look);
    head->name = title;
    Row& line = head->Add<Row>(theme::inRow);
    line.Add<Text>(Grow(), look.label.Left(), title);
    arrow = &line.Add<Image>(Square(theme::signSmall), "signs/down", theme::soft);
    body = &Add<Column>(StackStyle(theme::tight, {.left = theme::roomy}));
    body->SetActive(false);
    head->clicked.Subscribe(*this, [this] {
        Open(!IsOpen());
        if (IsOpen()) Start(Reveal());
    });
}

void Collapsible::Open(bool open) {
    body->SetActive(open);
    body->alpha = 1;
    arrow->sprite = open ? "signs/up" : "signs/down";
    arrow->tint = open ? theme::gold : theme::soft;
}

// Opened at the lower end of a list, it would seem to do nothing.
Routine Collapsible::Reveal() {
    co_await TweenReal(theme::quick, [this](float t) { body->alpha = t; });
    for (Object* above = Parent(); above; above = above->Parent())
        if (auto* view = above->Get<ScrollView>()) {
            view->Reveal(*this);
            view->Reveal(*head);
            break;
        }
}

}  // namespace ui
