#pragma once

#include "economy/shop/sales.h"

namespace economy {

void AddPackPage(engine::Object& holder, bool isTicket);  // the coin shop or the ticket shop
void OpenSaleDialog(engine::Actor& by, const Pack& onSale);

}  // namespace economy
