#pragma once

#include <functional>
#include <optional>

#include "economy/shop/catalogue.h"
#include "economy/shop/induction.h"
#include "wire/sales.h"

// Where the shop meets the season pass and the weekly challenges.
namespace economy {

struct PassState {
    bool active, paid;
};

// What the dialog that offers the paid pass is set up with.
struct PassOffer {
    const ProductInfoQM& pass;
    bool fromPayGetListDialog = false;
    // Never for a holder of the paid pass.
    const ProductInfoQM* saleEntry = nullptr;
    std::optional<wire::MstSaleBattlePassDto> sale{};
    double saleTime = 0;  // its end, as an uptime
};

// stage.Shared<ShopPlugs>(). The shop leaves out whatever is not plugged in.
class ShopPlugs : public engine::Component {
public:
    std::function<std::optional<PassState>()> passState = [] { return std::nullopt; };  // none: not loaded
    std::function<std::optional<wire::MstSaleWeeklyDto>()> weeklyOffer = [] { return std::nullopt; };

    // Adds a card to a column of the coin page, some 420 to 470 units wide.
    std::function<void(engine::Object& column, const ProductInfoQM& pass)> addPassPanel;
    std::function<ui::Modal&(engine::Actor& by, const PassOffer&)> openPassOffer;
    std::function<void(engine::Actor& home, Induction)> openPassInduction;  // a prompt is due
};

// Nothing while the pass is not loaded. If a prompt has led here, the server hears when the dialog closes.
void TryOpenBattlePassBuyDialog(engine::Actor& by, bool fromPayGetListDialog = false,
                                std::optional<Induction> prompt = {});

}  // namespace economy
