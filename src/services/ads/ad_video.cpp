#include "services/ads/ad_video.h"

#include "engine/stage.h"

namespace services {
namespace {

constexpr double StartUpDelay = 3;

void RunOnce(bool& due, std::function<void()>& action) {
    if (std::exchange(due, false) && action) engine::Guarded("A video's caller failed", std::exchange(action, {}));
}

}  // namespace

AdVideo::AdVideo(engine::Stage& s)
    : stage(s), adLauncher(s, wire::AdSpot::Video, {this}), firstLoadAt(s.clock.Game() + StartUpDelay) {}

void AdVideo::LoadAd() {
    // Without a view no answer would come, and no later draw.
    if (stage.clock.Game() < firstLoadAt || !adLauncher.CurrentAdView()) return;
    adReady = false;
    load = true;
    adLauncher.LoadAd();
}

void AdVideo::ShowAd(std::function<void()> rewardAction, std::function<void()> closeAction) {
    if (!adReady) {
        if (closeAction) closeAction();
        return;
    }
    adReady = false;  // it serves once
    adLauncher.ShowAd();
    adRewardAction = std::move(rewardAction);
    adCloseAction = std::move(closeAction);
}

void AdVideo::Update() {
    RunOnce(adReward, adRewardAction);
    RunOnce(adClose, adCloseAction);
}

}  // namespace services
