#pragma once
#include <string>
#include <string_view>

namespace engine {

std::string ReadFile(const std::string& path);  // empty if it can't be read
// Whether the disk gives every byte of it, be there any or not.
bool IsReadable(const std::string& path);
// Readable by its user only, and whole: after a failure or a power cut the file is as it was.
bool WritePrivateFile(const std::string& path, std::string_view text);

// Pictures and sounds lie beside the program.
std::string AssetFolder();
std::string SoundFolder();
std::string ReadAsset(std::string_view name);  // a text; empty, with a line in the log, if it is missing
bool PictureExists(std::string_view name);

std::string UserPicturesFolder();  // where the desktop keeps them; empty if it names none

}  // namespace engine
