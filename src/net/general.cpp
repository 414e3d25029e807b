#include "net/general.h"

#include "data/reading.h"
#include "data/save_data.h"
#include "engine/log.h"
#include "engine/version.h"
#include "net/post.h"
#include "wire/general.h"

namespace net {
namespace {

using Row = wire::GeneralDto;

FeatureSettings::RateTexts RateTextsOf(const Row& row) {
    return {row.string1, row.string2, row.string3, row.string4, row.string5};
}

void ApplyRating(const Row& row, GeneralSettings& settings, FeatureSettings& features) {
    settings.RateDialogShowCount = row.int1;
    settings.RateDialogShowWin = row.int2;
    settings.InAppReviewShowCount = row.int3;
    settings.InAppReviewShowRank = row.int4;
    settings.IsInAppReviewAtode = row.int5 == 1;
    features.rateDialog = RateTextsOf(row);
}

void ApplyExitLink(const Row& row, data::SaveData& saved) {
    saved.serverUrlButtonUse2 = row.int1;
    saved.serverButtonTitleString2 = row.string1;
    saved.serverButtonUrlString2 = row.string2;
    saved.serverButtonTitleStringEN2 = row.string3;
}

void ApplyTuning(const Row& row, GeneralSettings& settings, FeatureSettings& features, data::SaveData& saved) {
    features.interstitialTimeOut = float(row.int1);
    settings.computer = {row.int2 == 1, row.int3 == 1, row.string2};
    features.onlineTuning = row.string1;
    saved.showInheritance = row.string3.empty() || engine::CompareVersion(engine::programVersion, row.string3) < 1;
    if (!row.string4.empty()) {
        const auto devices = data::Split(row.string4, ",", wire::mostRows);
        features.BanDeviceUniqueIdentifier.assign(devices.begin(), devices.end());
    }
    features.vipInduction = row.string5;
}

void ApplySwitches(const Row& row, GeneralSettings& settings, FeatureSettings& features, data::SaveData& saved) {
    settings.DefectReportButtonActive = row.int1 == 1;
    saved.defaultSettingActive = row.int3 == 1;
    features.VipBattlePassPointUpRate = row.int4;
    features.PayGetListMonthLastDayNeedLevel = row.int5;
    features.battlePassInduction = row.string1;
}

void ApplyVideoIcons(const Row& row, FeatureSettings& features) {
    features.VideoIcon_Title = row.int1 == 1;
    features.VideoIcon_Game = row.int2 == 1;
    features.VideoIcon_CoinShop = row.int3 == 1;
    features.VideoIcon_TicketShop = row.int4 == 1;
}

void ApplyAdSchedule(const Row& row, data::AdSchedule& schedule) {
    schedule.startIndex = row.int1;
    schedule.startPercent = row.int2;
    schedule.startIndexOnline = row.int3;
    schedule.startPercentOnline = row.int4;
    schedule.bannerPercentOnline = row.int5;
    schedule.formatNormal = row.string1;
    schedule.formatOnline = row.string2;
}

}  // namespace

void General::Apply(const Row& row) {
    data::SaveData saved(*GetStage().preferences);
    switch (row.id) {
        case 1: features.updatePrompt = {row.string1, row.string2, row.int1, row.int3, row.int4, true}; break;
        case 2: ApplyRating(row, settings, features); break;
        case 3: ApplyExitLink(row, saved); break;
        case 4: ApplyTuning(row, settings, features, saved); break;
        case 6: ApplySwitches(row, settings, features, saved); break;
        case 7: saved.adtvStartPercent = row.int2; break;
        case 8: settings.TutorialRecommendActive = row.int1 == 1; break;
        case 9:
            settings.TitleRateDialogShowCount = row.int1;
            features.titleRateDialog = RateTextsOf(row);
            break;
        case 10:
            settings.TitleGetsureiKaiType = row.int1;
            settings.TitleGetsureiKaiString = row.string1;
            break;
        case 11: ApplyVideoIcons(row, features); break;
        case 18: ApplyAdSchedule(row, saved.adInfoTofu); break;
        case 19: ApplyAdSchedule(row, saved.adInfoHanso); break;
        case 20: features.IsShowOfferWall = row.int1 == 1; break;
        case 27: settings.IsShowAnalysisFrame = row.int1 == 1; break;
        case 28:
            settings.IsSendErrorLog = row.int1 == 1;
            settings.IsRestrictGetSeason = row.int2 == 1;
            break;
        default: break;
    }
}

void General::Take(const std::optional<wire::GeneralJson>& reply) {
    if (!reply) {
        settings.Error = "通信エラー";
        return engine::LogError(settings.Error);
    }
    hasHadReply = true;
    if (reply->generalList.empty() || settings.ShowFlg) return;
    settings.ShowFlg = true;
    for (const Row& row : reply->generalList) Apply(row);
    engine::LogDebug("アプリ情報チェック");
}

void General::Load(engine::Actor& owner, Listener result) {
    settings = {};
    Post(*this, api::General::GetGeneralList, {}, [this, there = engine::Weak(owner), result](const auto& reply) {
        Take(reply);
        if (there && result) engine::Guarded("The general settings could not be used", [&] { result(settings); });
        loaded.Send(settings);
    });
}

void General::OnLoaded(engine::Actor& owner, Listener listener) {
    if (!listener) return;
    loaded.Subscribe(owner, listener);
    if (hasHadReply) listener(settings);
}

}  // namespace net
