#pragma once

#include "economy/pass/pass_record.h"
#include "economy/shop/pass_offer.h"
#include "ui/labels.h"

// What presents the paid track. It can't be bought here: the server's owner gives it.
namespace economy {

ui::Modal& OpenBattlePassBuyDialog(engine::Actor& by, const PassOffer& offer);
void AddBattlePassShopNode(engine::Object& parent);  // nothing without a running season
void OpenBattlePassInduction(engine::Actor& by, Induction prompt);

// The rewards that the player has reached and only the paid track gives, if there are any.
void OpenBattlePassPayGetList(engine::Actor& by, const PassRecord& pass, bool monthLastDay);

// For one who held the paid track last season, and would get so many points for holding it again.
void OpenBattlePassContinueInduction(engine::Actor& by, int reward);

// Counts a sale down, and hides itself at the end. `saleTime` is an uptime.
class BattlePassSaleInfo : public ui::Badge {
public:
    BattlePassSaleInfo(const wire::MstSaleBattlePassDto& offer, double saleTime, bool isTitle);

protected:
    void OnCreated() override { OnFrame(); }
    void OnFrame() override;

private:
    engine::Text& restTimeText;
    double end, hideSeconds;
};

}  // namespace economy
