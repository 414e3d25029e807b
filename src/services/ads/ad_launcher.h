#pragma once

#include "services/ads/ad_view.h"
#include "wire/spots.h"

namespace engine {
class Stage;
}

namespace services {

// One spot of the game. It asks the list which view serves it, keeps that view, and passes requests and events on.
class AdLauncher : public IAdEvent {
public:
    AdLauncher(engine::Stage& s, wire::AdSpot at, AdListeners listeners = {})
        : stage(s), spot(at), adEventList(std::move(listeners)) {}
    AdLauncher(const AdLauncher&) = delete;

    AdViewBase* CurrentAdView();  // until it has one, every call draws anew
    void ForgetAdView() { adViewBase = nullptr; }

    // Without a list each of them reports a failed load at once; without a view nothing happens.
    void LoadAd(AdListeners more = {});
    void ShowAd(const AdListeners& more = {});
    void CloseAd(const AdListeners& more = {});
    bool IsInterstitialLoaded();

    void SetUpBanner();  // loads it, or shows it if it is loaded
    void HideBanner();
    void SetBannerPosition(bool horizontal);

    void OnAdLoaded() override { ExecuteEvent(adEventList, &IAdEvent::OnAdLoaded); }
    void OnAdFailedToLoad() override { ExecuteEvent(adEventList, &IAdEvent::OnAdFailedToLoad); }
    void OnAdOpening() override { ExecuteEvent(adEventList, &IAdEvent::OnAdOpening); }
    void OnAdClosed() override { ExecuteEvent(adEventList, &IAdEvent::OnAdClosed); }
    void OnAdLeavingApplication() override { ExecuteEvent(adEventList, &IAdEvent::OnAdLeavingApplication); }
    void OnAdRewarded() override { ExecuteEvent(adEventList, &IAdEvent::OnAdRewarded); }

private:
    bool HasList() const;
    AdViewBase* ViewForRequest();
    AdViewBase* BannerView() { return spot == wire::AdSpot::Banner ? CurrentAdView() : nullptr; }

    engine::Stage& stage;
    wire::AdSpot spot;
    AdListeners adEventList;
    AdViewBase* adViewBase = nullptr;
};

}  // namespace services
