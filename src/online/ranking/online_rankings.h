#pragma once

namespace engine {
class Stage;
}

namespace online {

void PlugRankings(engine::Stage& stage);  // rankings and events, into the online home

}  // namespace online
