#include "services/ads/network_a_views.h"

#include <fmt/format.h>

#include "engine/log.h"
#include "engine/stage.h"

namespace services {
namespace {

using engine::LogDebug;
using engine::LogError;

constexpr float DpiRate = 160;
constexpr int BannerWidth = 320;

struct LogWords {
    const char *name, *loading, *loaded, *failed;
};
// By format.
constexpr LogWords logWords[] = {
    {"Banner view", "Loading banner ad.", "Banner view loaded an ad", "Banner view failed to load an ad"},
    {"Interstitial ad", "Loading the interstitial ad.", "Interstitial ad loaded",
     "interstitial ad failed to load an ad"},
    {"Rewarded ad", "Loading the rewarded ad.", "Rewarded ad loaded", "Rewarded ad failed to load an ad"},
};

void Log(AdFormat format, AdSignal signal) {
    const LogWords& words = logWords[std::size_t(format)];
    const std::string name = words.name;
    switch (signal) {
        using enum AdSignal;
        case Loaded: return LogDebug(fmt::format("{} with response : simulated", words.loaded));
        case LoadFailed: return LogError(fmt::format("{} with error : simulated", words.failed));
        case Opened: return LogDebug(name + " full screen content opened.");
        case FailedToOpen: return LogError(name + " failed to open full screen content with error : simulated");
        case Impression: return LogDebug(name + " recorded an impression.");
        case Paid: return LogDebug(name + " paid 0 JPY.");
        case Clicked: return LogDebug(name + " was clicked.");
        case Rewarded: return LogDebug(name + " rewarded the user. Type: simulated, amount: 1.");
        case Closed: return LogDebug(name + " full screen content closed.");
    }
}

}  // namespace

void NetworkAView::Create() {
    ad.emplace(simulation, format, [this](AdSignal signal) { Hear(signal); });
}

void NetworkAView::LoadAd(const AdListeners& listeners) {
    AdViewBase::LoadAd(listeners);
    const bool closes = ad && (format == AdFormat::Banner || (format == AdFormat::Interstitial && ad->IsLoaded()));
    ad.reset();
    if (closes) OnAdClosed();
    SetStatus(AdStatus::Loading);  // or the banner's routine would begin this load again
    LogDebug(logWords[std::size_t(format)].loading);
    Create();
    ad->Load();
}

void NetworkAView::ShowAd(const AdListeners& more) {
    AdViewBase::ShowAd(more);
    if (ad) ad->Show();
}

void NetworkAView::Hear(AdSignal signal) {
    Log(format, signal);
    switch (signal) {
        case AdSignal::Loaded: return OnAdLoaded();
        case AdSignal::LoadFailed: ad.reset(); return OnAdFailedToLoad();
        case AdSignal::Opened: return OnAdOpening();
        case AdSignal::Rewarded: return OnAdRewarded();
        case AdSignal::FailedToOpen:  // whoever waits for its end would wait for ever
        case AdSignal::Closed: ad.reset(); return OnAdClosed();
        default: return;
    }
}

void NetworkABannerView::CloseAd(const AdListeners& more) {
    AdViewBase::CloseAd(more);
    ad.reset();
}

void NetworkABannerView::HideAd(const AdListeners&) {
    if (!ad) return;
    ad->Hide();
    MarkHidden();
}

void NetworkABannerView::SetAdPosition(bool horizontal) {
    const engine::Stage& stage = simulation.GetStage();
    const engine::Point window = stage.WindowSize();
    // A unit of the canvas stands for a density-independent pixel.
    const float dpi = DpiRate * std::max(1.f, stage.Viewport().width) / stage.CanvasSize().x;
    if (!ad) NetworkAView::Create();
    ad->SetPosition(Layout(horizontal, int(window.x), int(window.y), dpi));
}

network_a::BannerPlace NetworkABannerView::Layout(bool horizontal, int width, int height, float dpi) {
    using network_a::BannerPlace;
    if (horizontal) return {BannerPlace::TopRight};
    if (height * 9 <= width * 16) return {BannerPlace::Top};
    const float scale = dpi / DpiRate;
    const int x = (width - int(scale * BannerWidth)) / 2, y = (height - width * 16 / 9) / 2;
    return {BannerPlace::Top, engine::Point{std::trunc(float(x) / scale), std::trunc(float(y) / scale)}};
}

}  // namespace services
