#include "economy/shop/pass_offer.h"

#include "data/platform.h"
#include "engine/stage.h"
#include "online/session.h"
#include "wire/rewards.h"

namespace economy {

void TryOpenBattlePassBuyDialog(engine::Actor& by, bool fromPayGetListDialog, std::optional<Induction> prompt) {
    auto& plugs = by.GetStage().Shared<ShopPlugs>();
    const std::optional<PassState> state = plugs.passState();
    if (!plugs.openPassOffer || !state || data::FixHorizontalOrientation()) return;

    PassOffer offer{*FindProduct(wire::product::BattlePass), fromPayGetListDialog};
    const auto& season = by.GetStage().Shared<online::Session>().OnlineJsonData;
    if (!state->paid && season && season->sale_battlepass) {
        offer.sale = season->sale_battlepass;
        offer.saleTime = season->BattlePassSaleTime();
        const ProductInfoQM* entry = FindProduct(offer.sale->mst_product_id);
        if (entry && entry->kind == ProductName::BattlePass && entry->IsSale()) offer.saleEntry = entry;
    }
    ui::Modal& dialog = plugs.openPassOffer(by, offer);
    if (prompt)
        dialog.closed.Subscribe(plugs,
                                [&plugs, prompt] { SendInductionHistory(plugs, *prompt, InductionStep::OfferSeen); });
}

}  // namespace economy
