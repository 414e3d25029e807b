#pragma once

#include <optional>

#include "services/ads/ad_view.h"
#include "services/simulated/network_a.h"

// The views of network A. None of them loads again by itself.
namespace services {

class NetworkAView : public AdViewBase {
public:
    void LoadAd(const AdListeners& listeners) override;
    void ShowAd(const AdListeners& more) override;

protected:
    NetworkAView(AdSimulation& s, AdFormat f) : simulation(s), format(f) {}
    virtual void Create();

    AdSimulation& simulation;
    std::optional<network_a::Ad> ad;

private:
    void Hear(AdSignal signal);
    AdFormat format;
};

class NetworkABannerView : public NetworkAView {
public:
    explicit NetworkABannerView(AdSimulation& s) : NetworkAView(s, AdFormat::Banner) {}
    void CloseAd(const AdListeners& more) override;
    void HideAd(const AdListeners&) override;
    void SetAdPosition(bool horizontal) override;

    // On a screen that is taller than 16:9 the banner stands above the play area, not at the screen's edge.
    static network_a::BannerPlace Layout(bool horizontal, int width, int height, float dpi);

private:
    void Create() override { SetAdPosition(false); }
};

class NetworkAInterstitialView : public NetworkAView {
public:
    explicit NetworkAInterstitialView(AdSimulation& s) : NetworkAView(s, AdFormat::Interstitial) {}
    bool IsInterstitialLoaded() const override { return ad && ad->CanShowAd(); }
};

class NetworkARewardedView : public NetworkAView {
public:
    explicit NetworkARewardedView(AdSimulation& s) : NetworkAView(s, AdFormat::Rewarded) {}
};

}  // namespace services
