#pragma once

#include <functional>
#include <string>

namespace rules {

// The debug panel plugs itself in here while its debug mode is on. Without it no text is built.
inline std::function<void(const std::string&)> debugLog;

}  // namespace rules
