#pragma once

#include <functional>

namespace engine {
class Actor;
class Stage;
}  // namespace engine

namespace debug {

// Only for a game that was started with the developer's option: with these tools players can deal themselves a hand.
void Plug(engine::Stage& stage, std::function<void(engine::Actor& on)> openWizard);

}  // namespace debug
