#include "services/ads/interstitials.h"

#include <fmt/format.h>

#include "data/log_words.h"
#include "data/platform.h"
#include "engine/stage.h"
#include "net/general.h"
#include "services/ads.h"
#include "services/ads/ad_pause.h"
#include "table/view/current_match.h"
#include "ui/load_effect.h"
#include "ui/main_manager.h"

namespace services {
namespace {

using table::MatchState;

constexpr double LoadingTime = 1.5;

int RoundIndex(rules::Fan ba, int kyoku) { return kyoku + 4 * int(ba); }

std::string HandText(rules::Fan ba, int kyoku) { return fmt::format("Ba:{} Kyoku:{}", data::LogWord(ba), kyoku); }

}  // namespace

AdInterstitialLoadManager::AdInterstitialLoadManager(Ads& owner)
    : ads(owner),
      stage(owner.GetStage()),
      launcher(stage, wire::AdSpot::Interstitial, {this}),
      tofu(ui::SaveDataOf(owner).adInfoTofu),
      hanso(ui::SaveDataOf(owner).adInfoHanso),
      random(stage.random.Derive("interstitials")),
      scenes(stage.sceneLoaded.Subscribe([this](const auto&) { Abandon(); })),
      routines(stage.clock) {}

void AdInterstitialLoadManager::KyokuStarts(MatchState& match) {
    Abandon();
    if (!AdActiveCheck(match)) return;
    match.debugSendString += "AdActiveCheck " + HandText(match.ba, match.kyoku) + "\n";
    LoadResultInterstitial();
}

void AdInterstitialLoadManager::KyokuEnds(MatchState& match, rules::Fan ba, int kyoku, bool shukyoku) {
    if (!AdStartJudgment(match, ba, kyoku, shukyoku)) return;
    const int moment = match.OnlineMode() ? 3 : match.TVMode() ? 2 : 1;
    const std::string line =
        fmt::format("AdStart{} {} shukyoku{}", moment, HandText(ba, kyoku), data::LogWord(shukyoku));
    if (match.OnlineMode())
        stage.Shared<table::CurrentMatch>().Services().online->Log(line);
    else
        match.debugSendString += line + "\n";
    ShowResultInterstitial();
}

int AdInterstitialLoadManager::BannerPercentOnline(bool tofuMode) const {
    return (tofuMode ? tofu : hanso).AdBannerPercentOnline();
}

bool AdInterstitialLoadManager::AdActiveCheck(const MatchState& match) {
    if (data::FixHorizontalOrientation() || match.OnlineMatchingWaitMode() || match.TutorialMode()) return false;
    if (match.TVMode()) return true;
    return !ads.IsAdDelete() &&
           Schedule(match).MayFollow(match.OnlineMode(), RoundIndex(match.ba, match.kyoku), match.IsOras());
}

bool AdInterstitialLoadManager::AdStartJudgment(const MatchState& match, rules::Fan ba, int kyoku, bool shukyoku) {
    if (data::FixHorizontalOrientation() || ads.IsAdDelete()) return false;
    if (match.TVMode() || match.TutorialMode() || match.OnlineMatchingWaitMode())
        return Chance(ui::SaveDataOf(ads).adtvStartPercent, random);
    return Schedule(match).Follows(match.OnlineMode(), RoundIndex(ba, kyoku), shukyoku, random);
}

void AdInterstitialLoadManager::ShowResultInterstitial() {
    if (adReady && launcher.IsInterstitialLoaded() && !routines.Any()) routines.Start(ShowAd());
}

engine::Routine AdInterstitialLoadManager::ShowAd() {
    indicatorUntil = stage.clock.Real() + stage.Shared<net::General>().Features().interstitialTimeOut;
    stage.Shared<ui::LoadEffect>().Show();
    stage.Shared<AdPause>().AdWait();
    co_await engine::Seconds(LoadingTime);
    stage.Shared<AdPause>().AdStart();
    launcher.ShowAd();
}

void AdInterstitialLoadManager::Update() {
    if (std::exchange(finishDue, false) || (indicatorUntil && stage.clock.Real() > *indicatorUntil)) HideIndicator();
    if (std::exchange(closeDue, false)) stage.Shared<AdPause>().AdClose();
}

// The indicator is everybody's: it is closed only by who has shown it.
void AdInterstitialLoadManager::HideIndicator() {
    if (std::exchange(indicatorUntil, {})) stage.Shared<ui::LoadEffect>().Close();
}

// An advert belongs to its hand: one that has not opened by the next one does not.
void AdInterstitialLoadManager::Abandon() {
    closeDue |= routines.Any();
    routines.End();
    HideIndicator();
    adReady = false;
    launcher.ForgetAdView();
}

}  // namespace services
