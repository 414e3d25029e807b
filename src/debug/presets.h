#pragma once

#include "engine/layout.h"

namespace table {
class Game;
}

// The pages of the panel that say what is dealt, drawn and discarded. A kind is chosen by its place among those in
// play.
namespace debug {

void AddStartHands(engine::Column& page, table::Game& game);  // also reads the stored hands
void AddForcedTiles(engine::Column& page, table::Game& game);

}  // namespace debug
