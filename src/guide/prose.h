#pragma once

#include <string_view>

#include "engine/widgets.h"

namespace guide {

// A text of the game's own, in which terms in <b> and the names of screens in 【】 stand out.
engine::Text& AddProse(engine::Object& parent, std::string_view text);

}  // namespace guide
