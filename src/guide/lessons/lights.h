#pragma once

#include <vector>

#include "engine/geometry.h"
#include "guide/lessons/lessons.h"

namespace table {
class GameTable;
}

namespace guide {

// Where on the canvas it lies just now; tiles that lie side by side make one area. The table must have a hand.
std::vector<engine::Rect> AreasOf(const Light& light, const table::GameTable& table);

// What the user is to touch in this step: nothing, unless it sets a task.
std::vector<engine::Rect> TargetsOf(const TutorialFlow& step, const table::GameTable& table);

}  // namespace guide
