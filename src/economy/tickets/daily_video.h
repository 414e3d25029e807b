#pragma once

#include <functional>

#include "wire/tickets.h"

namespace engine {
class Object;
}

namespace economy {

// Puts a button in front that multiplies today's login bonus for a video, if the server offers that and videos can be
// shown. `onCoin` hears the new balance, while `offers` lives.
void OfferDailyVideoCoin(engine::Object& offers, const wire::CoinJson& bonus,
                         std::function<void(int coin)> onCoin = {});

void TestVideo(engine::Object& offers);  // for developers: the same for a bonus that is made up

}  // namespace economy
