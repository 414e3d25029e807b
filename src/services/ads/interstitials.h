#pragma once

#include "data/features.h"
#include "engine/routine.h"
#include "engine/signal.h"
#include "services/ads/ad_info.h"
#include "services/ads/ad_launcher.h"
#include "table/flow/table_services.h"

namespace services {

class Ads;

// The adverts between hands: loads one when a hand begins that it may follow, and draws lots when that hand ends.
class AdInterstitialLoadManager : public IAdEvent, public table::Interstitials, public data::Adverts {
public:
    explicit AdInterstitialLoadManager(Ads& ads);

    void KyokuStarts(table::MatchState& match) override;
    void KyokuEnds(table::MatchState& match, rules::Fan ba, int kyoku, bool shukyoku) override;
    int BannerPercentOnline(bool tofuMode) const override;

    bool AdActiveCheck(const table::MatchState& match);
    bool AdStartJudgment(const table::MatchState& match, rules::Fan ba, int kyoku, bool shukyoku);
    void LoadResultInterstitial() { launcher.LoadAd(); }
    void ShowResultInterstitial();  // if one is loaded
    void Update();

private:
    void OnAdLoaded() override { adReady = true; }
    void OnAdFailedToLoad() override { finishDue = true; }
    void OnAdClosed() override { finishDue = closeDue = true; }
    AdInfo& Schedule(const table::MatchState& match) { return match.TofuMode() ? tofu : hanso; }
    engine::Routine ShowAd();
    void HideIndicator();
    void Abandon();

    Ads& ads;
    engine::Stage& stage;
    AdLauncher launcher;
    AdInfo tofu, hanso;
    engine::Random random;
    bool adReady = false, finishDue = false, closeDue = false;
    std::optional<double> indicatorUntil;
    engine::Subscription scenes;
    engine::Routines routines;
};

}  // namespace services
