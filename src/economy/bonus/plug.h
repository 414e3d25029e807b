#pragma once

namespace engine {
class Stage;
}

namespace economy {

void PlugBonuses(engine::Stage& stage);

}  // namespace economy
