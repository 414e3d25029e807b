#pragma once

#include <functional>

#include "engine/object.h"
#include "engine/signal.h"

namespace online {

// What shops and season pass bring to rankings and profiles: stage.Shared<RankingPlugs>()
// A feature assigns or subscribes in its Plug. The buttons of an empty function are left out.
class RankingPlugs : public engine::Component {
public:
    engine::Subject<int> ticketPiecesWon;        // as a prize; the server has booked them
    engine::Subject<engine::Actor&> bonusCheck;  // a tournament ranking stands: the time to offer the free icon

    std::function<void(engine::Actor& by)> openIconShop, openDegreeShop;  // from the player's own profile
    std::function<bool()> isPaid = [] { return false; };                  // he holds the paid season pass
};

}  // namespace online
