#include "economy/pass/gains.h"

#include <fmt/format.h>

#include "data/reading.h"
#include "economy/pass/gauge.h"
#include "economy/pass/held_pass.h"
#include "economy/pass/looks.h"
#include "economy/reward_view.h"
#include "engine/animation.h"
#include "engine/lifetime.h"
#include "engine/stage.h"
#include "ui/main_manager.h"

namespace economy {
namespace {

using namespace engine;
using enum wire::BattlePassRateGetType;

const char* CauseOf(wire::BattlePassRateGetType type, Random& random) {
    if (int(type) < 0) type = wire::BattlePassRateGetType(random.Range(0, 6));
    return type == Winning ? "連続1位を獲得" : type == Win ? "1位を獲得" : "対局に参加";
}

// It takes a second, as the gauge does for each gain.
class BattlePassPopUp : public Row {
public:
    BattlePassPopUp(Object& of, const char* info, int points)
        : Row({looks::gap, Padding::Sides(looks::roomy), looks::Glowing(looks::toast)}), gauge(of) {
        name = "passGain";
        place = Both({.width = 204, .height = 24, .anchor = {0, 0}});
        Add<Text>(Grow(), looks::body.Left().OneLine(), info);
        Add<Text>(looks::strong.In(looks::gold).OneLine(), fmt::format("RP:{}", points));
    }
    BattlePassPopUp(const BattlePassPopUp&) = delete;

protected:
    void OnCreated() override { Start(Show()); }

private:
    Routine Show() {
        co_await Tween(1, [this](float t) { Pose(t); }, ease::Linear);
        Destroy();
    }
    void Pose(float t) {
        const float in = ease::Out(std::min(1.f, t / looks::eased)), out = std::min(1.f, (1 - t) / looks::quick);
        const float away = Mix(looks::margin, IsPortrait() ? 39 : 30, in);  // where no button has its words
        alpha = std::min(in, out);
        offset = gauge.CanvasCentre() + Point{0, IsPortrait() ? away : -away};
    }
    Object& gauge;
};

ui::Dialog& OpenBattlePassContinueDialog(Actor& by, int start, int goal) {
    constexpr float EffectTime = 2, StartEffectTime = 0.6f;
    ui::Dialog& dialog = ui::OpenDialog(by, "嵐雀パス 継続特典");
    dialog.Content().Add<ShiningPicture>(looks::points, 84.f);
    dialog.Content().Add<Text>(looks::heading.In(looks::gold).MarkedUp(),
                               fmt::format("嵐雀ポイント：<color=#FFF4CC>{}RP</color>", Before(goal, start)));
    auto& gauge = dialog.Content().Add<Column>(looks::well).Add<BattlePassGauge>();
    gauge.SetUp(start);
    dialog.Start(After(StartEffectTime, [&gauge, start, goal] { gauge.SetUp(start, goal, EffectTime); }));
    dialog.AddCloseButton();
    if (ui::StoreOf(by).debug.debugMode)
        dialog.AddButton("+18RP", looks::button, by,
                         [&by, goal] { OpenBattlePassContinueDialog(by, goal, data::Sum(goal, 18)); });
    ui::PlaySe(by, ui::Sound::start);
    return dialog;
}

}  // namespace

Routine ShowGains(Object& gauge, PassGains gains) {
    Stage& stage = gauge.GetStage();
    for (const wire::BattlePassRateGetDto gain : gains) {
        co_await Until([&gauge] { return !ui::IsDialogOpen(gauge); });
        if (!PassOf(gauge).IsActive()) co_return;
        const int rate = PassOf(gauge).BattlePassJson->Rate();
        if (gain.type == ContinuePass)
            co_await Gone(OpenBattlePassContinueDialog(gauge, Before(rate, gain.get_rate), rate));
        else
            co_await Gone(stage.Scene().Add<BattlePassPopUp>(gauge, CauseOf(gain.type, stage.random), gain.get_rate));
    }
}

}  // namespace economy
