#include "ui/buttons.h"

#include <algorithm>

#include "engine/animation.h"
#include "engine/stage.h"
#include "ui/theme.h"

namespace ui {

using namespace engine;

void ClickSound::OnCreated() {
    if (auto* on = GetObject().Get<Button>()) on->clicked.Subscribe(*this, [this] { PlaySe(*this, name); });
}

// Going back costs little, so nobody has to wait for it.
void BackKey::OnCreated() {
    if (auto* button = GetObject().Get<Button>()) button->guarded = false;
}

void BackKey::Press(Stage& stage) {
    const auto all = stage.Scene().All<BackKey>();
    const auto top = std::ranges::find_if(all.rbegin(), all.rend(), &BackKey::IsActive);
    if (top == all.rend() || stage.PointerIsDown()) return;
    // Like a finger: whatever covers the button keeps the key from it, too.
    Object& button = (*top)->GetObject();
    stage.LayOut();
    const Point at = button.CanvasCentre();
    if (stage.TouchableAt(at) == &button) stage.Click(at);
}

Button& AddButton(Object& parent, const ButtonStyle& style, std::string_view label) {
    return AddButton(parent, label, Place{}, label, style);
}

Button& AddButton(Object& parent, ByLayout<Sizing> sizing, const ButtonStyle& style, std::string_view label) {
    Button& button = AddButton(parent, style, label);
    button.SetSizing(sizing);
    return button;
}

Button& AddButton(Object& parent, std::string_view name, Place place, std::string_view label,
                  const ButtonStyle& style) {
    Button& button = parent.Add<Button>(name, place, style, label);
    button.Attach<ClickSound>();
    return button;
}

SignButton::SignButton(std::string_view sign)
    : Button(sign, Place{}, theme::signButton),
      picture(Add<Image>("sign", Both({.width = theme::sign, .height = theme::sign}), "", theme::ivory)) {
    Attach<ClickSound>();
    SetSizing(Square(theme::touch));
    SetSign(sign);
}

void SignButton::SetSign(std::string_view sign) { picture.sprite = "signs/" + std::string(sign); }

SignButton& AddSignButton(Object& parent, std::string_view sign) { return parent.Add<SignButton>(sign); }

SignButton& AddSignButton(Object& parent, std::string_view name, Place place, std::string_view sign) {
    SignButton& button = AddSignButton(parent, sign);
    button.name = name;
    button.place = place;
    return button;
}

Switch::Switch(bool isOn) : Toggle(ButtonStyle{}, ButtonStyle{}) {
    name = "switch";
    on = isOn;
    SetSizing(Fixed(50, 28));
}

void Switch::OnFrame() {
    const float to = on ? 1 : 0, step = GetClock().RealDelta() / theme::quick;
    knob += std::clamp(to - knob, -step, step);
}

void Switch::Draw(Painter& painter) {
    const Rect r = Bounds();
    const float t = ease::InOut(knob), size = r.height - 6, fade = interactable ? 1 : 0.45f;
    BoxStyle track = theme::switchOff;
    track.top = Mix(theme::switchOff.top, theme::switchOn.top, t).Faded(fade);
    track.bottom = Mix(theme::switchOff.bottom, theme::switchOn.bottom, t).Faded(fade);
    track.radius = r.height / 2;
    painter.Box(r, track);
    BoxStyle button = theme::switchKnob;
    button.radius = size / 2;
    button.top = button.top.Faded(fade);
    button.bottom = button.bottom.Faded(fade);
    painter.Box({Mix(r.x + 3, r.Right() - 3 - size, t), r.y + 3, size, size}, button);
}

}  // namespace ui
