#include "ui/effects.h"

#include <utility>

#include "engine/log.h"
#include "engine/stage.h"
#include "engine/widgets.h"
#include "ui/main_manager.h"
#include "ui/theme.h"

namespace ui {

using namespace engine;

// What a screen forgot, its developer reads in the log.
static const Animator* NeedAnimator(Component& effect, const std::string& name) {
    const auto* animator = effect.GetObject().Get<Animator>();
    if (!animator) LogError(name + ": Animatorが未設定です。");
    return animator;
}

void AnimationEffect::Play(std::string_view state, float normalizedTime, std::function<void()> end) {
    stateName = state;
    endAction = std::move(end);
    GetObject().SetActive(true);
    if (auto* animator = GetObject().Get<Animator>(); animator && !state.empty()) animator->Play(state, normalizedTime);
}

// A loop ends here with its first turn.
void AnimationEffect::OnFrame() {
    const auto* animator = GetObject().Get<Animator>();
    if (animator && animator->IsActive() && animator->Time() < 1) return;
    if (!animator || !animator->IsActive()) LogInfo("アニメなし");
    GetObject().SetActive(false);
    if (const auto call = std::exchange(endAction, nullptr)) call();
}

void MoveEffect::OnCreated() {
    if (GetObject().Children().empty()) return LogError("MoveEffect: Rootが未設定です。");
    ShowRoot(false);
    NeedAnimator(*this, "MoveEffect");
}

void MoveEffect::ShowRoot(bool show) {
    if (!GetObject().Children().empty()) GetObject().Children().front()->SetActive(show);
}

void MoveEffect::StartEffect(Point start, Point goal, std::function<void()> finish) {
    if (IsMoving()) return;
    ShowRoot(true);
    running = Start(Move(start, goal, std::move(finish)));
}

Routine MoveEffect::Move(Point start, Point goal, std::function<void()> finish) {
    GetObject().offset = start;
    auto* animator = GetObject().Get<Animator>();
    if (animator) animator->Play(stateName);
    co_await Seconds(moveStartTime);
    co_await Tween(
        moveFinishTime - moveStartTime, [this, start, goal](float t) { GetObject().offset = Mix(start, goal, t); },
        ease::Linear);
    if (animator) co_await Until([animator] { return animator->Time() >= 1; });
    ShowRoot(false);
    running = {};
    if (finish) finish();
}

void MoveEffect::Cancel() {
    if (!IsMoving()) return;
    running.Stop();
    ShowRoot(false);
}

void MoveEffect::CancelAll(Stage& stage) {
    for (Object* root : {&stage.Scene(), &stage.Lasting()})
        for (MoveEffect* effect : root->All<MoveEffect>()) effect->Cancel();
}

void ToggleEffect::OnCreated() {
    const Animator* animator = NeedAnimator(*this, "ToggleEffect");
    if (animator && !(animator->Has("On") && animator->Has("Off"))) LogError("ToggleEffect: ステートが存在しません。");
}

void ToggleEffect::Turn(bool to, std::function<void()> finish) {
    auto* animator = GetObject().Get<Animator>();
    if (!animator || !IsActive() || IsMoving() || isOn == to) return;
    animator->speed = 1;
    animator->Play(to ? "On" : "Off");
    running = Start([](ToggleEffect& effect, Animator& played, bool on, std::function<void()> call) -> Routine {
        if (on) effect.isOn = true;
        co_await Until([&played] { return played.Time() >= 1; });
        effect.isOn = on;
        effect.running = {};
        if (call) call();
    }(*this, *animator, to, std::move(finish)));
}

void ToggleEffect::Force(bool to) {
    auto* animator = GetObject().Get<Animator>();
    if (!animator || !IsActive()) return;
    running.Stop();
    isOn = to;
    animator->speed = 0;
    animator->Play("On", to ? 1 : 0);
}

void TapAnimeController::OnFrame() {
    Stage& stage = GetStage();
    if (!stage.PointerWentDown() || !SaveDataOf(*this).tapEffect) return;
    const Point at = stage.GetPointer().position - stage.CanvasSize() * 0.5f;
    const float size = stage.IsPortrait() ? 0.6f : 1;
    auto& ripple = GetObject().Add<Image>("ripple", Both({.x = at.x, .y = at.y, .width = 90, .height = 90}),
                                          "effects/ring", theme::gold);
    ripple.inert = true;
    ripple.Start([](Image& image, float full) -> Routine {
        co_await TweenReal(0.45, [&image, full](float t) {
            image.scale = Point{1, 1} * Mix(0.25f, 1, t) * full;
            image.alpha = 0.8f * (1 - t);
        });
        image.Destroy();
    }(ripple, size));
}

Routine Wiggle::Wander() {
    Random& random = GetStage().random;
    while (true) {
        const Point to = home + distance * Point{random.Range(-1.f, 1.f), random.Range(-1.f, 1.f)};
        co_await Tween(
            speed,
            [this, to](float t) { GetObject().offset = Mix(home, to, ease::InOut(t < 0.5f ? 2 * t : 2 - 2 * t)); },
            ease::Linear);
    }
}

void ChengeParentFromTargetObjeActove::MoveUnder(engine::Object* parent) {
    if (!target || !parent) return;
    target->SetParent(*parent);
    target->offset = {};
    target->scale = {1, 1};
    target->rotation = 0;
}

}  // namespace ui
