#include "engine/files.h"

#include <glib.h>

#include <filesystem>
#include <fstream>
#include <sstream>

#include "engine/log.h"

namespace engine {
namespace {
std::string Beside(const char* name) {
    std::error_code failed;
    return (std::filesystem::read_symlink("/proc/self/exe", failed).parent_path() / name).string();
}
}  // namespace

std::string ReadFile(const std::string& path) { return (std::ostringstream() << std::ifstream(path).rdbuf()).str(); }

std::string AssetFolder() { return Beside("assets"); }
std::string SoundFolder() { return Beside("sounds"); }

std::string ReadAsset(std::string_view name) {
    const std::string path = AssetFolder() + "/" + std::string(name);
    if (!std::ifstream(path)) LogError("The text \"" + std::string(name) + "\" is missing");
    return ReadFile(path);
}

bool PictureExists(std::string_view name) {
    static const std::string folder = AssetFolder() + "/";
    std::error_code failed;
    return !name.empty() && std::filesystem::exists(folder + std::string(name) + ".svg", failed);
}

std::string UserPicturesFolder() {
    const char* folder = g_get_user_special_dir(G_USER_DIRECTORY_PICTURES);
    return folder ? folder : "";
}

}  // namespace engine
