#pragma once

namespace engine {
class Stage;
}

namespace economy {

// Gives shops, tickets and memberships their places on the other features' screens.
void PlugShops(engine::Stage& stage);

}  // namespace economy
