#pragma once

#include "economy/pass/pass_record.h"
#include "ui/dialog.h"

namespace economy {

class BattlePassGauge;
class BattlePassTrack;

// The screen of the season pass. It draws the held record, and keeps nothing of it.
class BattlePassDialog : public ui::Dialog {
public:
    BattlePassDialog();
    void SetUp(const PassRecord& pass);  // again after each change

    engine::Subject<PassReward> taken;
    engine::Subject<> rankingWanted;

protected:
    void OnFrame() override;

private:
    void OfferPayGetList(const PassRecord& pass);

    BattlePassGauge* battlePassGauge;
    BattlePassTrack* track;
    engine::Text* seasonEndTime;
    engine::Button* offer;
    engine::Object* salePlace;
};

}  // namespace economy
