#pragma once

namespace engine {
class Stage;
}

namespace records {

// Adds the screens of the statistics and the diary, their entries on the title, and the diary's share of the start.
void Plug(engine::Stage& stage);

}  // namespace records
