#include "services/ads.h"

#include "data/platform.h"
#include "engine/stage.h"
#include "services/ads/ad_manager.h"
#include "services/ads/ad_pause.h"
#include "services/ads/ad_video.h"
#include "services/ads/interstitials.h"
#include "services/ads/network_b_views.h"
#include "table/view/current_match.h"
#include "ui/load_effect.h"
#include "ui/orientation.h"
#include "ui/scenes.h"

namespace services {

using namespace engine;

constexpr double BannerInterval = 2, LongestVideoWait = 5;

Ads::Ads() = default;
Ads::~Ads() = default;

void Ads::OnCreated() {
    Stage& stage = GetStage();
    adBanner = std::make_unique<AdLauncher>(stage, wire::AdSpot::Banner);
    adVideo = std::make_unique<AdVideo>(stage);
    interstitials = std::make_unique<AdInterstitialLoadManager>(*this);
}

void Ads::OnFrame() {
    adVideo->Update();
    interstitials->Update();
    if (useAdVideo && !adVideo->IsLoading()) adVideo->LoadAd();
}

bool Ads::CanShowVideos() const {
    return !data::FixHorizontalOrientation() && GetStage().Shared<AdManager>().Serves(wire::AdSpot::Video);
}

void Ads::ShowVideoRequest(std::function<void(bool)> result) {
    useAdVideo = true;
    videoWait.Stop();
    videoWait = Start(ShowVideoWait(std::move(result)));
}

Routine Ads::ShowVideoWait(std::function<void(bool)> result) {
    auto& indicator = GetStage().Shared<ui::LoadEffect>();
    auto& pause = GetStage().Shared<AdPause>();
    indicator.Show();
    pause.AdWait();
    const double limit = GetClock().Real() + LongestVideoWait;
    co_await Until([&] { return adVideo->IsReady() || GetClock().Real() >= limit; });
    indicator.Close();
    if (!adVideo->IsReady()) {
        pause.AdClose();
        co_return result(false);
    }
    pause.AdStart();
    adVideo->ShowAd([result] { result(true); }, [&pause] { pause.AdClose(); });
}

bool Ads::IsOnlineMatch() const {
    return ui::CurrentScene(*this) == ui::SceneName::Game &&
           GetStage().Shared<table::CurrentMatch>().state.OnlineMode();
}

bool Ads::IsAdDelete() const {
    return (ui::CurrentScene(*this) == ui::SceneName::OnlineHome || IsOnlineMatch()) && isMember();
}

void Ads::SetOfferWallShown(bool shown) {
    offerWallShown = shown;
    GetStage().Shared<ui::DeviceOrientationDetector>().UpdateBanner();
}

void Ads::SetAdBanner(bool top, bool topRight) {
    if (data::FixHorizontalOrientation()) return;
    if (IsAdDelete()) top = topRight = false;
    const bool allowed = !IsOnlineMatch() || GetStage().Shared<table::CurrentMatch>().state.onlineBanner;
    const BannerState state{top, topRight, allowed && !offerWallShown};
    if (std::exchange(bannerState, state) == state) return;
    bannerRoutine.Stop();
    bannerRoutine = Start(ChangeBannerWait(state));
}

Routine Ads::ChangeBannerWait(BannerState state) {
    const bool placed = state.top || state.topRight, wanted = placed && state.disp;
    for (bool first = true;; first = false) {
        if (wanted)
            adBanner->SetUpBanner();
        else
            adBanner->HideBanner();
        // Network B's banner is shown as soon as it is there.
        const auto* awaited = wanted && first ? dynamic_cast<NetworkBBannerView*>(adBanner->CurrentAdView()) : nullptr;
        if (awaited) {
            co_await Until(
                [&] { return awaited->Status() == AdStatus::Loaded || awaited->Status() == AdStatus::Show; });
            adBanner->SetUpBanner();
        }
        if (placed) adBanner->SetBannerPosition(!state.top);
        co_await Seconds(awaited ? 0 : BannerInterval);
    }
}

}  // namespace services
