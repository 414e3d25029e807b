#pragma once
#include <string>
#include <string_view>

namespace engine {

// Pictures and sounds lie beside the program.
std::string AssetFolder();
std::string SoundFolder();
bool PictureExists(std::string_view name);

std::string UserPicturesFolder();  // where the desktop keeps them; empty if it names none

}  // namespace engine
