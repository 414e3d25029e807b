#include "ui/modal.h"

#include <algorithm>

#include "engine/animation.h"
#include "engine/stage.h"
#include "ui/buttons.h"

namespace ui {

using namespace engine;

Modal::Modal(std::string_view n, const BoxStyle& cover) : Object(n) {
    touchable = true;
    SetSizing(Floating());
    Add<Panel>(cover);
}

void Modal::OnCreated() {
    entering = Start(TweenReal(theme::eased, [this](float t) {
        alpha = t;
        Enter(t);
    }));
}

void Modal::CloseOnTouch() {
    closesOnTouch = true;
    Attach<BackKey>();
}

void Modal::OnClick(const Pointer&) {
    if (closesOnTouch) Close();
}

void Modal::Close() {
    if (std::exchange(closing, true)) return;
    inert = true;
    closed.Send();
    if (!IsActive()) return Destroy();
    entering.Stop();
    Start([](Modal& modal) -> Routine {
        co_await TweenReal(theme::quick, [&modal, from = modal.alpha](float t) { modal.alpha = from * (1 - t); });
        modal.Destroy();
    }(*this));
}

void Modal::CloseAtOnce() {
    Close();
    Destroy();
}

void SpareTheFinger(Object& opened) {
    opened.inert = true;
    opened.Start(AfterReal(theme::aiming, [&opened] { opened.inert = false; }));
}

void TakeNoTouchUntilRead(Button& answer) {
    answer.Start([](Button& waiting) -> Routine {
        waiting.inert = true;
        waiting.interactable = false;
        for (float quiet = 0; quiet < 1;) {
            co_await NextFrame();
            quiet = waiting.GetStage().PointerWentDown() ? 0 : quiet + waiting.GetClock().RealDelta();
        }
        waiting.inert = false;
        waiting.interactable = true;
    }(answer));
}

void StepsAside::OnLateFrame() {
    const float before = aside, step = GetClock().RealDelta() / theme::quick;
    aside = std::clamp(aside + (FrontDialog(*this) == &GetObject() ? -step : step), 0.f, 1.f);
    if (before == 0 && aside == 0) return;
    for (const auto& part : GetObject().Children())
        if (!dynamic_cast<const Modal*>(part.get())) part->alpha = 1 - aside;
}

const Modal* FrontDialog(const Actor& in) {
    const Modal* front = nullptr;
    for (const Modal* modal : in.GetStage().Scene().All<Modal>())
        if (modal->IsActive() && !modal->IsClosing()) front = modal;
    return front;
}

}  // namespace ui
