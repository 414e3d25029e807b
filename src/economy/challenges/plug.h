#pragma once

namespace engine {
class Stage;
}

namespace economy {

void PlugChallenges(engine::Stage& stage);

}  // namespace economy
