#include "economy/shop/pass_offer.h"

#include "data/platform.h"
#include "economy/pass/held_pass.h"
#include "economy/pass/offers.h"
#include "engine/stage.h"
#include "online/session.h"
#include "wire/rewards.h"

namespace economy {

void TryOpenBattlePassBuyDialog(engine::Actor& by, bool fromPayGetListDialog, std::optional<Induction> prompt) {
    HeldPass& held = PassOf(by);
    if (!held.BattlePassJson || data::FixHorizontalOrientation()) return;

    PassOffer offer{*FindProduct(wire::product::BattlePass), fromPayGetListDialog};
    const auto& season = online::HeldSeason(by);
    if (!held.IsPaid() && season && season->sale_battlepass) {
        offer.sale = season->sale_battlepass;
        offer.saleTime = season->BattlePassSaleTime();
        const ProductInfoQM* entry = FindProduct(offer.sale->mst_product_id);
        if (entry && entry->kind == ProductName::BattlePass && entry->IsSale()) offer.saleEntry = entry;
    }
    ui::Modal& dialog = OpenBattlePassBuyDialog(by, offer);
    if (prompt)
        dialog.closed.Subscribe(held,
                                [&held, prompt] { SendInductionHistory(held, *prompt, InductionStep::OfferSeen); });
}

}  // namespace economy
