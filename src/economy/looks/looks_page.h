#pragma once

#include <functional>

#include "economy/wallet.h"

namespace economy {

class ShopWindow;

void AddLooksPage(engine::Object& holder, ShopWindow& window, RewardType iconOrDegree);

// The first time ever: opens the icon shop if a present waits there. `finish` hears true when that shop has closed,
// and false if it did not open. It may be empty.
void BonusCheck(engine::Actor& screen, std::function<void(bool)> finish = {});

}  // namespace economy
