#include "services/ads/ad_launcher.h"

#include <map>

#include "engine/stage.h"
#include "net/configuration.h"
#include "services/ads/ad_manager.h"
#include "services/ads/network_a_views.h"
#include "services/ads/network_b_views.h"
#include "ui/main_manager.h"

namespace services {
namespace {

using wire::AdSpot;
using wire::AdType;

// The six views, for as long as the game runs.
class AdViews : public engine::Component {
public:
    // Null for a type that is not known.
    AdViewBase* Find(AdSpot spot, AdType type) {
        const auto found = views.find({spot, type});
        return found == views.end() ? nullptr : found->second.get();
    }

protected:
    void OnCreated() override {
        auto& simulation = GetStage().Shared<AdSimulation>();
        NetworkB& sdk = networkB.emplace(simulation);
        const std::string& key = GetStage().Shared<net::Configuration>().adSdkKey;
        views[{AdSpot::Banner, AdType::NetworkA}] = std::make_unique<NetworkABannerView>(simulation);
        views[{AdSpot::Interstitial, AdType::NetworkA}] = std::make_unique<NetworkAInterstitialView>(simulation);
        views[{AdSpot::Video, AdType::NetworkA}] = std::make_unique<NetworkARewardedView>(simulation);
        views[{AdSpot::Banner, AdType::NetworkB}] = std::make_unique<NetworkBBannerView>(sdk, key);
        views[{AdSpot::Interstitial, AdType::NetworkB}] = std::make_unique<NetworkBInterstitialView>(sdk, key);
        views[{AdSpot::Video, AdType::NetworkB}] = std::make_unique<NetworkBRewardedView>(sdk, key);
    }

private:
    std::optional<NetworkB> networkB;
    std::map<std::pair<AdSpot, AdType>, std::unique_ptr<AdViewBase>> views;
};

std::optional<AdType> DebugChoice(const data::Store& store) {
    const int choice = store.debug.debugMode ? store.saveData.debugAdType : 0;
    if (choice != 1 && choice != 2) return {};
    engine::LogInfo(choice == 1 ? "Network A Debug" : "Network B Debug");
    return choice == 1 ? AdType::NetworkA : AdType::NetworkB;
}

}  // namespace

bool AdLauncher::HasList() const { return stage.Shared<AdManager>().Status() == AdStatus::Loaded; }

AdViewBase* AdLauncher::CurrentAdView() {
    if (adViewBase || !HasList()) return adViewBase;
    const wire::AdDto* row = stage.Shared<AdManager>().Judge(spot);
    if (!row) return nullptr;
    auto& views = stage.Shared<AdViews>();
    adViewBase = views.Find(spot, AdType(row->type));
    if (!adViewBase) return nullptr;
    if (const auto forced = DebugChoice(ui::StoreOf(views))) adViewBase = views.Find(spot, *forced);
    return adViewBase;
}

AdViewBase* AdLauncher::ViewForRequest() {
    if (HasList()) return CurrentAdView();
    OnAdFailedToLoad();
    return nullptr;
}

void AdLauncher::LoadAd(AdListeners more) {
    more.insert(more.begin(), this);
    if (AdViewBase* view = ViewForRequest()) view->LoadAd(more);
}

void AdLauncher::ShowAd(const AdListeners& more) {
    if (AdViewBase* view = ViewForRequest()) view->ShowAd(more);
}

void AdLauncher::CloseAd(const AdListeners& more) {
    if (AdViewBase* view = ViewForRequest()) view->CloseAd(more);
}

bool AdLauncher::IsInterstitialLoaded() {
    const AdViewBase* view = CurrentAdView();
    return view && view->IsInterstitialLoaded();
}

void AdLauncher::SetUpBanner() {
    const AdViewBase* view = BannerView();
    if (!view) return;
    if (view->Status() == AdStatus::Loaded)
        ShowAd(adEventList);
    else if (view->Status() == AdStatus::None || view->Status() == AdStatus::FailedToLoad)
        LoadAd(adEventList);
}

void AdLauncher::HideBanner() {
    if (AdViewBase* view = BannerView()) view->HideAd({});
}

void AdLauncher::SetBannerPosition(bool horizontal) {
    if (AdViewBase* view = CurrentAdView()) view->SetAdPosition(horizontal);
}

}  // namespace services
