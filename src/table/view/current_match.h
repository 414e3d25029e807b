#pragma once

#include <optional>

#include "engine/object.h"
#include "engine/signal.h"
#include "table/flow/mahjong_manager.h"
#include "table/flow/table_services.h"

namespace table {

class Game;

// The match that the scene "Game" plays. Whoever starts one sets its state up and then loads the scene:
// stage.Shared<CurrentMatch>()
class CurrentMatch : public engine::Component {
public:
    MatchState state;
    TableServices& Services();
    // Makes the computer players; whoever knows them plugs them in at start-up.
    SeatFactory computer = [](Table& hand, int index, bool) { return std::make_unique<Opponent>(hand, index); };
    // Each time that scene has been built, before its first hand: the moment for a feature to join in.
    engine::Subject<Game&> gameBuilt;

private:
    std::optional<TableServices> services;
};

}  // namespace table
