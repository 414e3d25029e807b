#pragma once

namespace engine {
class Stage;
}

namespace replays {

// Adds the scene "TV" and its entry at the title, and has the hands that are played posted.
void Plug(engine::Stage& stage);

}  // namespace replays
