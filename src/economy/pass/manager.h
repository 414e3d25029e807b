#pragma once

#include <functional>

#include "economy/pass/held_pass.h"
#include "engine/widgets.h"

namespace online {
class Home;
}
namespace ui {
class Dialog;
}

namespace economy {

class BattlePassDialog;
class BattlePassGauge;

// The season pass during one visit of the online home, on whose object it lies.
class BattlePassManager : public engine::Component {
public:
    enum class SendType { Start, Restore, Debug = 3 };
    explicit BattlePassManager(online::Home& of);

    // The steps of the home's load, in this order.
    void SetUp(SendType sendType, bool reloadBattlePassLayout, std::function<void(bool success)> finish);
    void BattlePassGaugeCheck();
    void BattlePassInductionCheck();

    // For testing: in debug mode it takes the place of the player's state at the next set-up.
    std::optional<wire::BattlePassSeasonUserDataDto> debug_BattlePassUserData;

protected:
    void OnCreated() override;

private:
    void ReportRepeatedLoad(SendType sendType, bool forceLoad);
    void LayOut(bool reloadBattlePassLayout);
    void Welcome(bool reloadBattlePassLayout);
    void Explain();
    void SettleOldSeason();
    void BattlePassGaugeUpdate(int fromRate, int toRate, float waitMax);
    int ShownRate() const;  // without the gains that are still to be shown
    void OpenDialog();
    void RebuildDialog();

    void GetRewardRequest(const PassReward& dto);
    void GetRewardVideoEnd(const PassReward& dto, bool watchVideo);
    engine::Routine GetReward(PassReward dto, bool isVideo);
    engine::Routine NowSet(PassReward dto, engine::Weak<ui::Dialog> result);
    void BattlePassRewardFrontApply(const PassReward& dto);

    online::Home& home;
    HeldPass& held;
    const int lastSeasonId;  // as it was before this visit's set-up
    int sendCount = 0;

    engine::Button* door = nullptr;
    BattlePassGauge* battlePassGauge = nullptr;
    engine::Weak<BattlePassDialog> battlePassDialog;
    engine::Started popUps, claim;
};

}  // namespace economy
