#pragma once

namespace engine {
class Stage;
}

namespace online {

void Plug(engine::Stage& stage);

}  // namespace online
