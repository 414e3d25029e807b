#include "economy/pass/manager.h"

#include <fmt/format.h>

#include "data/reading.h"
#include "economy/looks/calls.h"
#include "economy/pass/gains.h"
#include "economy/pass/gauge.h"
#include "economy/pass/help.h"
#include "economy/pass/looks.h"
#include "economy/pass/offers.h"
#include "economy/pass/pass_dialog.h"
#include "economy/pass/ranking.h"
#include "economy/pass/reward_dialogs.h"
#include "economy/tickets/ticket_video.h"
#include "economy/wallet.h"
#include "net/general.h"
#include "net/player.h"
#include "net/post.h"
#include "online/home/home.h"
#include "online/session.h"
#include "services/ads.h"
#include "ui/load_effect.h"
#include "ui/main_manager.h"

namespace economy {

using namespace engine;

BattlePassManager::BattlePassManager(online::Home& of)
    : home(of), held(PassOf(of)), lastSeasonId(ui::SaveDataOf(of).lastBattlePassSeasonId) {}

void BattlePassManager::OnCreated() {
    door = &ui::AddButton(home.PassPlace(), Width(204), looks::rowButton);
    door->name = "pass";
    door->SetActive(false);
    battlePassGauge = &door->Add<BattlePassGauge>(BattlePassGauge::Notices);
    battlePassGauge->style.padding = Padding::Sides(looks::gap);
    door->clicked.Subscribe(*this, [this] {
        battlePassGauge->Select();
        OpenDialog();
    });
    held.pointsGained.Subscribe(*this, [this](int amount) {
        if (held.IsActive()) BattlePassGaugeUpdate(Before(ShownRate(), amount), ShownRate(), looks::eased);
    });
}

// --- The home's load

void BattlePassManager::SetUp(SendType sendType, bool reloadBattlePassLayout, std::function<void(bool)> finish) {
    ReportRepeatedLoad(sendType, reloadBattlePassLayout);
    // Gains say that the held points are out of date, however young they are. The load also ends their being told.
    const auto& season = online::HeldSeason(*this);
    const bool forceLoad = reloadBattlePassLayout || (season && !season->battlePassGetRates.empty());
    held.GetSeason(forceLoad, [self = Weak(this), reloadBattlePassLayout, finish = std::move(finish)](bool loaded) {
        if (self && loaded) self->LayOut(reloadBattlePassLayout);
        finish(loaded);
    });
}

void BattlePassManager::ReportRepeatedLoad(SendType sendType, bool forceLoad) {
    static constexpr const char* names[] = {"Start", "Restore", "", "Debug"};
    if (!net::HasPlayerId(*this) || !GetStage().Shared<net::General>().Get().IsSendErrorLog) return;
    if (++sendCount < 2 || forceLoad) return;
    const std::string report =
        fmt::format("LocalNowTime : {},\nPrevSendTime : {},\nSendCount : {}\nSendType : {}",
                    data::ToText(data::ToDateTime(GetClock().Now())),
                    data::ToText(held.GetSeasonTime ? data::ToDateTime(*held.GetSeasonTime) : data::UnsetDateTime),
                    sendCount, names[int(sendType)]);
    net::ReportError(*this, net::FrontError::RepeatedPassLoad, report);
}

void BattlePassManager::LayOut(bool reloadBattlePassLayout) {
    if (debug_BattlePassUserData && ui::StoreOf(*this).debug.debugMode)
        held.BattlePassJson->userData = debug_BattlePassUserData;
    BattlePassGaugeUpdate(ShownRate(), ShownRate(), 0);
    SettleOldSeason();
    if (held.IsActive()) Welcome(reloadBattlePassLayout);
}

void BattlePassManager::Welcome(bool reloadBattlePassLayout) {
    data::SaveData& saved = ui::SaveDataOf(*this);
    const int season = held.BattlePassJson->userData->season_id;
    if (reloadBattlePassLayout) {
        OpenDialog();
    } else if (saved.battlePassHelp && saved.lastBattlePassSeasonId >= 0 && saved.lastBattlePassSeasonId < season) {
        home.InTurn([this] { TryOpenBattlePassBuyDialog(*this); });
    }
    saved.lastBattlePassSeasonId = season;
    if (held.IsPaid()) saved.isPaidBattlePassLastMonth = true;
}

// Tells a newcomer one thing after each match: before the first there is nothing to show.
void BattlePassManager::Explain() {
    data::SaveData& saved = ui::SaveDataOf(*this);
    if (home.HasBeenCovered()) return;
    if (!saved.battlePassHelp) {
        saved.battlePassHelp = true;
        OpenDialog();
        OpenBattlePassHelp(*this);
    } else if (!saved.isShowBattlePassChartHelp && GetStage().Shared<net::General>().Get().IsShowAnalysisFrame) {
        saved.isShowBattlePassChartHelp = true;
        OpenBattlePassChartHelp(*this);
    }
}

void BattlePassManager::SettleOldSeason() {
    const PassRewards left = std::exchange(held.BattlePassJson->getOldSeasonReward, {});
    const PassRewards bonus = std::exchange(held.BattlePassJson->getOldSeasonRewardAdditional, {});
    for (const PassRewards* list : {&left, &bonus})
        for (const PassReward& reward : *list) BattlePassRewardFrontApply(reward);
    if (!left.empty()) home.InTurn([this, left] { OpenSeasonEndRewardDialog(*this, false, left); });
    if (!bonus.empty()) home.InTurn([this, bonus] { OpenSeasonEndRewardDialog(*this, true, Summary(bonus)); });
}

void BattlePassManager::BattlePassGaugeCheck() {
    auto& season = online::HeldSeason(*this);
    if (!held.IsActive() || !season) return;
    PassGains& gains = season->battlePassGetRates;
    int& rate = held.BattlePassJson->userData->rate;
    if (!gains.empty()) home.InTurn([this] { Explain(); });
    MergePaidGain(gains);
    const auto waitMax = float(gains.size());
    popUps.Stop();
    popUps = Start(ShowGains(*door, gains));

    // A negative cause marks a gain that the server has not counted.
    const int sum = SumOf(gains);
    if (std::ranges::any_of(gains, [](const auto& gain) { return int(gain.type) < 0; }))
        rate = data::Sum(rate, sum);
    else
        gains.clear();
    BattlePassGaugeUpdate(Before(rate, sum), rate, waitMax);
}

// One who holds the new season's paid track already is asked nothing, and is remembered for the next.
void BattlePassManager::BattlePassInductionCheck() {
    if (!held.BattlePassJson || !held.BattlePassJson->userData || held.IsPaid()) return;
    const int current = held.BattlePassJson->userData->season_id;
    if (current <= lastSeasonId) return;
    auto& paidLastMonth = ui::SaveDataOf(*this).isPaidBattlePassLastMonth;
    if (paidLastMonth && current - 1 == lastSeasonId)
        home.InTurn([this, reward = held.BattlePassJson->Season().continuation_reward] {
            OpenBattlePassContinueInduction(*this, reward);
        });
    paidLastMonth = false;
}

// --- Gauge and screen

void BattlePassManager::BattlePassGaugeUpdate(int fromRate, int toRate, float waitMax) {
    door->SetActive(held.IsActive());
    if (held.IsActive()) battlePassGauge->SetUp(fromRate, toRate, waitMax);
}

int BattlePassManager::ShownRate() const {
    const auto& season = online::HeldSeason(*this);
    return Before(held.BattlePassJson->Rate(), season ? SumOf(season->battlePassGetRates) : 0);
}

void BattlePassManager::OpenDialog() {
    if (!held.IsActive()) return;
    if (!battlePassDialog || battlePassDialog->IsClosing()) {
        battlePassDialog = GetStage().Scene().Add<BattlePassDialog>();
        battlePassDialog->taken.Subscribe(*this, [this](PassReward reward) { GetRewardRequest(reward); });
        battlePassDialog->rankingWanted.Subscribe(*this, [this] { GetObject().Get<BattlePassRanking>()->Open(); });
        battlePassDialog->closed.Subscribe(*this, [this] {
            if (held.IsActive()) battlePassGauge->SetUp(held.BattlePassJson->Rate());
        });
    }
    RebuildDialog();
}

void BattlePassManager::RebuildDialog() {
    if (battlePassDialog && held.IsActive()) battlePassDialog->SetUp(*held.BattlePassJson);
}

// --- Taking a reward

void BattlePassManager::GetRewardRequest(const PassReward& dto) {
    if (!held.IsActive() || claim) return;
    const auto type = RewardType(dto.item_type);
    const float bonus = held.BattlePassJson->videoMagnification;
    const bool offersVideo = dto.paid == 0 && (type == RewardType::IconPoint || type == RewardType::DegreePoint) &&
                             bonus > 0 && CanOfferVideos(*this);
    if (!offersVideo) return GetRewardVideoEnd(dto, false);
    OpenPointRewardMovieDialog(*this, dto, bonus, [this, dto](bool watched) { GetRewardVideoEnd(dto, watched); });
}

void BattlePassManager::GetRewardVideoEnd(const PassReward& dto, bool watchVideo) {
    claim = Start(GetReward(dto, watchVideo));
}

Routine BattlePassManager::GetReward(PassReward dto, bool isVideo) {
    std::optional<wire::BattlePassRewardJson> reply;
    if (net::HasPlayerId(*this)) {
        const ui::Loading loading(*this);
        reply = co_await net::Ask(GetStage(), api::BattlePass::GetReward,
                                  net::PlayerForm(*this, {{"reward_id", dto.id}, {"isVideo", int(isVideo)}}));
    }
    if (!reply || !reply->getReward) {
        held.GetSeasonTime.reset();  // the server may have granted it all the same
        co_return home.ErrorReturn();
    }
    const PassReward granted = *reply->getReward;
    if (held.BattlePassJson) held.BattlePassJson->battlePassGetRewardList.push_back({granted.id});
    BattlePassRewardFrontApply(granted);
    const auto nowSet = [this, granted](ui::Dialog& result) { Start(NowSet(granted, result)); };
    OpenBattlePassRewardDialog(*this, dto.item_volume, granted, nowSet).closed.Subscribe(*this, [this] {
        RebuildDialog();
    });
}

Routine BattlePassManager::NowSet(PassReward dto, Weak<ui::Dialog> result) {
    const bool isDegree = dto.item_type == int(RewardType::Degree);
    const bool isSet = co_await ui::WhileLoading<bool>(
        *this, [&](auto done) { (isDegree ? SetDegree : SetIcon)(*this, dto.item_volume, done); });
    if (!isSet) co_return home.ErrorReturn();
    if (result) result->Close();
    ui::TempDialog::Open(*this, "", fmt::format("獲得した{}をセットしました", isDegree ? "称号" : "アイコン"));
}

void BattlePassManager::BattlePassRewardFrontApply(const PassReward& dto) {
    using enum RewardType;
    if (!WalletOf(*this).Grant({RewardType(dto.item_type), dto.item_volume},
                               {Coin, Icon, IconPoint, Degree, DegreePoint, FreeTimeTicket, RPUpTimeTicket}))
        LogInfo(fmt::format("unsuppurt type {}", dto.item_type));
}

}  // namespace economy
