#pragma once

#include <functional>

#include "services/ads/ad_launcher.h"

namespace services {

// Holds one rewarded video. Reward and close reach the caller in Update, never within a network's call.
class AdVideo : public IAdEvent {
public:
    explicit AdVideo(engine::Stage& stage);

    void LoadAd();                           // not in the game's first three seconds
    bool IsLoading() const { return load; }  // or loaded
    bool IsReady() const { return adReady; }
    void ShowAd(std::function<void()> rewardAction, std::function<void()> closeAction);  // closes at once if not ready
    void Update();

private:
    void OnAdLoaded() override { adReady = true; }
    void OnAdFailedToLoad() override { adReady = load = false; }
    void OnAdClosed() override {
        adReady = load = false;
        adClose = true;
    }
    void OnAdRewarded() override { adReward = true; }

    engine::Stage& stage;
    AdLauncher adLauncher;
    double firstLoadAt;
    bool load = false, adReady = false, adReward = false, adClose = false;
    std::function<void()> adRewardAction, adCloseAction;
};

}  // namespace services
