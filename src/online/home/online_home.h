#pragma once

namespace engine {
class Stage;
}

namespace online {

// The scene "OnlineHome", the title's way to it and the waiting game. Other features meet them through home.h.
void PlugHome(engine::Stage& stage);

}  // namespace online
