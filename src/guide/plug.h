#pragma once

namespace engine {
class Stage;
}

namespace guide {

void Plug(engine::Stage& stage);

}  // namespace guide
