#pragma once

namespace engine {
class Stage;
}

namespace economy {

void PlugPass(engine::Stage& stage);

}  // namespace economy
