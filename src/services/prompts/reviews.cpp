#include "services/prompts/reviews.h"

#include "data/reading.h"
#include "engine/stage.h"
#include "engine/version.h"
#include "net/configuration.h"
#include "net/general.h"
#include "services/simulated/sdk_simulation.h"
#include "ui/main_manager.h"

namespace services {
namespace {

int CountUp(data::Saved<int>& count) {
    count = data::Sum(count, 1);
    return count;
}

}  // namespace

bool Reviews::HasStorePage() const { return !GetStage().Shared<net::Configuration>().storePage.empty(); }

bool Reviews::RateCheck(int rank) {
    if (!HasStorePage()) return false;
    data::SaveData& saved = ui::SaveDataOf(*this);
    const net::GeneralSettings& general = GetStage().Shared<net::General>().Get();
    const int matches = CountUp(saved.appRateCount);
    CountUp(saved.secondAppRateCount);
    if (saved.appRateFlg == 1) return false;
    if (general.IsInAppReview()) {
        dispInAppReview |= rank <= general.InAppReviewShowRank && matches >= general.InAppReviewShowCount;
        return false;
    }
    if (matches < general.RateDialogShowCount || saved.secondAppRateFlg == 1) return false;
    saved.secondAppRateFlg = 1;
    return true;
}

bool Reviews::TitleCheck() {
    data::SaveData& saved = ui::SaveDataOf(*this);
    const net::GeneralSettings& general = GetStage().Shared<net::General>().Get();
    if (std::exchange(dispInAppReview, false)) {
        if (general.IsInAppReviewAtode)
            saved.appRateCount = 0;
        else
            saved.appRateFlg = 1;
        ShowReview();
    }
    if (!HasStorePage() || !general.ShowFlg || general.IsInAppReview()) return false;
    return CountUp(saved.appTitleRateCount) >= general.TitleRateDialogShowCount && saved.appRateFlg != 1;
}

bool Reviews::UpdateCheck() {
    auto& update = GetStage().Shared<net::General>().Features().updatePrompt;
    if (!std::exchange(update.ShowStart, false) || !HasStorePage()) return false;
    const bool due = !updateShown && update.ServerAppShow == 1 &&
                     engine::CompareVersion(update.ServerAppVer, engine::programVersion) == 1;
    engine::LogDebug(due ? "更新あり" : "更新なし");
    updateShown |= due;
    return due;
}

void Reviews::ShowReview() { Start(GetStage().Shared<SdkSimulation>().ReviewFlow()); }

}  // namespace services
