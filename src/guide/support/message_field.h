#pragma once

#include <string_view>

#include "engine/widgets.h"

namespace guide {

// A field for a letter to us, below its label and the count of its characters.
engine::InputField& AddMessageField(engine::Object& column, std::string_view label, std::string_view hint);

}  // namespace guide
