#pragma once
#include <string>

namespace engine {

// Pictures and sounds lie beside the program.
std::string AssetFolder();
std::string SoundFolder();

}  // namespace engine
