#pragma once

#include <vector>

#include "economy/shop/sales.h"

namespace economy {

// With `hideMainLayout` no page opens, only the dialog of an offer that the player has not seen, if there is one.
void OpenTicketShop(const engine::Actor& by, bool isTicket, bool hideMainLayout = false);

// The marks on the ways to the coin page and the ticket page, for as long as a scene runs.
class TicketShopManager : public engine::Component {
public:
    bool HasNews(bool isTicket) const;
    void CheckSales(bool isTicket);
    void PageOpened(bool isTicket);
    void CheckGuidance();  // once, when there is a reward page: tells of it, and marks both pages

private:
    std::vector<Sale> flagSales;  // they wait behind the mark of the coin page
};

TicketShopManager& ShopOf(const engine::Actor& inScene);

}  // namespace economy
