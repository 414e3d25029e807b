#include "services/ads/network_b_views.h"

#include "engine/log.h"

namespace services {

NetworkBView::NetworkBView(NetworkB& network, AdFormat f, std::string key)
    : sdk(network), format(f), sdkKey(std::move(key)) {}

void NetworkBView::LoadAd(const AdListeners& listeners) {
    AdViewBase::LoadAd(listeners);
    hearing = sdk.signals.Subscribe([this](AdFormat of, AdSignal signal) {
        if (of == format) Hear(signal);
    });
    if (sdk.IsInitialized()) return sdk.Load(format);
    starting = sdk.initialized.Subscribe([this] { sdk.Load(format); });
    sdk.InitializeSdk(sdkKey);
}

void NetworkBView::ShowAd(const AdListeners& more) {
    if (format != AdFormat::Banner && !sdk.IsReady(format)) return;
    AdViewBase::ShowAd(more);
    sdk.Show(format);
}

void NetworkBView::Hear(AdSignal signal) {
    switch (signal) {
        case AdSignal::Loaded: return OnAdLoaded();
        case AdSignal::LoadFailed:
            OnAdFailedToLoad();
            if (format == AdFormat::Interstitial) engine::LogDebug("FaildInterStitial:simulated");
            return sdk.Load(format);
        case AdSignal::Clicked:
            if (format == AdFormat::Banner) OnAdOpening();
            return;
        case AdSignal::Opened:
            if (format == AdFormat::Rewarded) OnAdOpening();
            return;
        case AdSignal::Rewarded: return OnAdRewarded();
        case AdSignal::FailedToOpen:  // whoever waits for its end would wait for ever
        case AdSignal::Closed: OnAdClosed(); return sdk.Load(format);
        default: return;
    }
}

void NetworkBBannerView::CloseAd(const AdListeners& more) {
    AdViewBase::CloseAd(more);
    sdk.DestroyBanner();
}

void NetworkBBannerView::HideAd(const AdListeners&) {
    sdk.HideBanner();
    MarkHidden();
}

void NetworkBBannerView::SetAdPosition(bool horizontal) {
    using enum NetworkB::BannerPosition;
    if (sdk.IsInitialized()) sdk.UpdateBannerPosition(horizontal ? TopRight : TopCenter);
}

}  // namespace services
