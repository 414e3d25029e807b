#pragma once

namespace engine {
class Stage;
}

namespace online {

// The scene "GetsureiKai", the title's way to it and the results of its games. Others meet them through tournament.h.
void PlugTournament(engine::Stage& stage);

}  // namespace online
