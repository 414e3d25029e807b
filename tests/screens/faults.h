#pragma once

#include <string>
#include <vector>

namespace engine {
class Stage;
}

namespace screens {

// What is wrong with the screen that a stage shows. Whatever can be touched must lie on the canvas or in a scroll view,
// have 44 units to touch and not be covered by a neighbour; no text leaves its box or shrinks beyond reading, and
// nothing leaves its row or column. A missing picture is an error in the log.
std::vector<std::string> Faults(engine::Stage& stage);

}  // namespace screens
