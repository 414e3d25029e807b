#pragma once

#include <functional>

#include "engine/object.h"
#include "engine/signal.h"

namespace online {

// What the shops bring to rankings and profiles: stage.Shared<RankingPlugs>()
class RankingPlugs : public engine::Component {
public:
    engine::Subject<engine::Actor&> bonusCheck;  // a tournament ranking stands: the time to offer the free icon

    // From the player's own profile.
    std::function<void(engine::Actor& by)> openIconShop = [](engine::Actor&) {}, openDegreeShop = openIconShop;
};

}  // namespace online
