#include "ui/load_effect.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/painter.h"
#include "engine/stage.h"
#include "engine/widgets.h"
#include "ui/theme.h"

namespace ui {

using namespace engine;

void Spinner::Draw(Painter& painter) {
    constexpr int Count = 10;
    const float unit = Size().x / 64;
    for (int i = 0; i < Count; i++) {
        const float angle = (float(i) / Count) * 2 * std::numbers::pi_v<float>;
        const float age = float((step - i + Count) % Count) / Count, size = Mix(9, 5, age) * std::sqrt(unit);
        const Point at = Bounds().Centre() + Point{std::sin(angle), -std::cos(angle)} * (24 * unit);
        painter.Box({at.x - size / 2, at.y - size / 2, size, size},
                    BoxStyle::Plain(theme::gold.Faded(Mix(1, 0.16f, age)), size / 2));
    }
}

void Spinner::OnShown() {
    step = 0;
    Start(EveryReal(0.09, [this] { step = (step + 1) % 10; }));
}

void LoadEffect::Show() {
    shown = true;
    Update();
}

void LoadEffect::Close() {
    shown = false;
    Update();
}

void LoadEffect::Update() {
    if (!IsShown()) {
        if (cover) cover->SetActive(false);
        return;
    }
    if (!cover) {
        cover = GetObject().Add<Panel>("loading", Place{}, BoxStyle::Plain(theme::veil.Faded(0.6f)));
        cover->touchable = true;
        cover->alpha = 0;
        cover->Add<Spinner>(Both({.width = 64, .height = 64}));
    }
    cover->MoveToFront();
    cover->SetActive(true);
}

// Counted by frames, so that a wait which follows another at once goes on where that was.
void LoadEffect::OnFrame() {
    constexpr float Unnoticed = 0.2f;
    if (!cover) return;
    waited = cover->IsSwitchedOn() ? waited + GetClock().RealDelta() : 0;
    cover->alpha = std::clamp((waited - Unnoticed) / theme::quick, 0.f, 1.f);
}

Loading::Loading(const Actor& by) : effect(by.GetStage().Shared<LoadEffect>()) {
    effect->scopes++;
    effect->Update();
}

Loading::~Loading() {
    if (!effect) return;
    effect->scopes--;
    effect->Update();
}

}  // namespace ui
