#pragma once

#include <string>

#include "services/ads/ad_view.h"
#include "services/simulated/network_b.h"

// The views of network B. From their first load on they keep themselves stocked.
namespace services {

class NetworkBView : public AdViewBase {
public:
    void LoadAd(const AdListeners& listeners) override;  // also starts the SDK
    void ShowAd(const AdListeners& more) override;

protected:
    NetworkBView(NetworkB& network, AdFormat format, std::string sdkKey);

    NetworkB& sdk;

private:
    void Hear(AdSignal signal);

    AdFormat format;
    std::string sdkKey;
    engine::Subscription starting, hearing;
};

class NetworkBBannerView : public NetworkBView {
public:
    NetworkBBannerView(NetworkB& network, std::string key) : NetworkBView(network, AdFormat::Banner, std::move(key)) {}
    void CloseAd(const AdListeners& more) override;
    void HideAd(const AdListeners&) override;
    void SetAdPosition(bool horizontal) override;
};

class NetworkBInterstitialView : public NetworkBView {
public:
    NetworkBInterstitialView(NetworkB& network, std::string key)
        : NetworkBView(network, AdFormat::Interstitial, std::move(key)) {}
    bool IsInterstitialLoaded() const override { return sdk.IsReady(AdFormat::Interstitial); }
};

class NetworkBRewardedView : public NetworkBView {
public:
    NetworkBRewardedView(NetworkB& network, std::string key)
        : NetworkBView(network, AdFormat::Rewarded, std::move(key)) {}
};

}  // namespace services
