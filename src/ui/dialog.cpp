#include "ui/dialog.h"

#include <algorithm>

#include "engine/animation.h"
#include "engine/layout.h"
#include "engine/stage.h"
#include "ui/screen.h"
#include "ui/theme.h"

namespace ui {
namespace {

using namespace engine;

constexpr float titleHeight = 42, buttonHeight = 46, mostButtonWidth = 170;

Dialog& OpenWithText(Actor& owner, std::string_view title, std::string_view text) {
    const auto whole = [text](float width) {
        return Point{width, MeasureText(text, theme::body, width).y + theme::gap};
    };
    const Point tall = whole(330), wide = whole(420);
    Dialog& dialog = owner.GetStage().Scene().Add<Dialog>(title, Point{tall.x, std::min(tall.y, 560.f)},
                                                          Point{wide.x, std::min(wide.y, 240.f)});
    auto& view = dialog.Content().Add<ScrollArea>("view");
    view.elastic = false;
    const auto all = [](Point size) { return Spot::At({0, 0}, 0, 0, 0, size.y, {1, 0}); };
    view.Content().place = {all(tall), all(wide)};
    view.Content().Add<Text>("text", Place{}, text, theme::body);
    return dialog;
}

}  // namespace

Dialog::Dialog(std::string_view title, Point portraitContent, Point landscapeContent) : Object("dialog") {
    touchable = true;
    Add<Panel>("veil", Place{}, BoxStyle::Plain(theme::veil));
    const float top = title.empty() ? theme::margin : theme::wide + titleHeight;
    const auto around = [top](Point size) {
        return Spot{.width = size.x + 2 * theme::margin, .height = top + size.y + theme::margin};
    };
    frame = &Add<Panel>("frame", Place{around(portraitContent), around(landscapeContent)}, theme::dialog);
    if (!title.empty())
        frame->Add<Text>("title",
                         Both(Spot::At({0.5f, 0}, 0, theme::wide - 3, -2 * theme::margin, titleHeight - 8, {1, 0})),
                         title, theme::heading);
    const auto inside = [top](Point size) {
        return Spot{.y = top, .width = size.x, .height = size.y, .anchor = {0.5f, 0}, .pivot = {0.5f, 0}};
    };
    content = &frame->Add<Object>("content", Place{inside(portraitContent), inside(landscapeContent)});
}

void Dialog::OnCreated() {
    Start(TweenReal(theme::eased,
                    [this](float t) { alpha = t, frame->scale = Mix(Point{0.94f, 0.94f}, Point{1, 1}, t); }));
}

Button& Dialog::AddFormButton(std::string_view label, const ButtonStyle& style) {
    if (!buttons) {
        buttons = &frame->Add<Object>(
            "buttons", Both(Spot::At({0.5f, 1}, 0, -theme::margin + 4, -2 * theme::margin, buttonHeight, {1, 0})));
        buttons->Attach<Row>(theme::wide);
        for (Spot* spot : {&frame->place.portrait, &frame->place.landscape})
            spot->height += buttonHeight + theme::wide - 4;
    }
    Button& button = ui::AddButton(*buttons, label, Place{}, label, style);
    const float count = float(buttons->Children().size());
    const auto width = [&](const Spot& spot) {
        return std::min(mostButtonWidth, (spot.width - 2 * theme::margin - (count - 1) * theme::wide) / count);
    };
    for (const auto& one : buttons->Children())
        one->place = {{.width = width(frame->place.portrait), .height = buttonHeight},
                      {.width = width(frame->place.landscape), .height = buttonHeight}};
    return button;
}

Button& Dialog::AddButton(std::string_view label, const ButtonStyle& style) {
    Button& button = AddFormButton(label, style);
    button.clicked.Subscribe(*this, [this] { Close(); });
    return button;
}

Button& Dialog::AddButton(std::string_view label, const ButtonStyle& style, Actor& owner,
                          std::function<void()> clicked) {
    Button& button = AddButton(label, style);
    if (clicked) button.clicked.Subscribe(owner, std::move(clicked));
    return button;
}

void Dialog::Close() {
    if (std::exchange(closing, true)) return;
    inert = true;
    closed.Send();
    Start([](Dialog& dialog) -> Routine {
        co_await TweenReal(theme::quick, [&dialog](float t) { dialog.alpha = 1 - t; });
        dialog.Destroy();
    }(*this));
}

Dialog& TempDialog::Open(Actor& owner, std::string_view title, std::string_view text,
                         std::function<void()> closeAction) {
    Dialog& dialog = OpenWithText(owner, title, text);
    dialog.AddButton("閉じる", theme::button, owner, std::move(closeAction)).Attach<BackKey>();
    return dialog;
}

Dialog& Confirm(Actor& owner, std::string_view title, std::string_view text, std::string_view yes,
                std::function<void()> action, const ButtonStyle* look) {
    Dialog& dialog = OpenWithText(owner, title, text);
    dialog.AddButton("キャンセル", theme::button).Attach<BackKey>();
    dialog.AddButton(yes, look ? *look : theme::primary, owner, std::move(action));
    return dialog;
}

}  // namespace ui
