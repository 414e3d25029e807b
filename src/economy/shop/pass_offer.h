#pragma once

#include <optional>

#include "economy/shop/catalogue.h"
#include "economy/shop/induction.h"
#include "wire/sales.h"

// Where the shop meets the season pass.
namespace economy {

// What the dialog that offers the paid pass is set up with.
struct PassOffer {
    const ProductInfoQM& pass;
    bool fromPayGetListDialog = false;
    // Never for a holder of the paid pass.
    const ProductInfoQM* saleEntry = nullptr;
    std::optional<wire::MstSaleBattlePassDto> sale{};
    double saleTime = 0;  // its end, as an uptime
};

// Nothing while the pass is not loaded. If a prompt has led here, the server hears when the dialog closes.
void TryOpenBattlePassBuyDialog(engine::Actor& by, bool fromPayGetListDialog = false,
                                std::optional<Induction> prompt = {});

}  // namespace economy
