#include "engine/files.h"

#include <fcntl.h>
#include <glib.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <set>
#include <sstream>
#include <vector>

#include "engine/log.h"

namespace engine {
namespace {
std::string Beside(const char* name) {
    std::error_code failed;
    return (std::filesystem::read_symlink("/proc/self/exe", failed).parent_path() / name).string();
}
}  // namespace

std::string ReadFile(const std::string& path) { return (std::ostringstream() << std::ifstream(path).rdbuf()).str(); }

bool IsReadable(const std::string& path) {
    std::ifstream file(path, std::ios::binary);
    std::vector<char> part(1 << 16);
    while (file.read(part.data(), std::ssize(part))) {
    }
    return file.eof() || !std::filesystem::exists(path);
}

bool WritePrivateFile(const std::string& path, std::string_view text) {
    const std::string draft = path + ".new";
    std::error_code failed;
    std::filesystem::create_directories(std::filesystem::path(path).parent_path(), failed);
    std::filesystem::remove(draft, failed);
    const int file = open(draft.c_str(), O_CREAT | O_EXCL | O_WRONLY | O_CLOEXEC, 0600);
    if (file < 0) return false;
    const bool written = write(file, text.data(), text.size()) == std::ssize(text) && fsync(file) == 0;
    close(file);
    if (written) std::filesystem::rename(draft, path, failed);
    if (written && !failed) return true;
    std::filesystem::remove(draft, failed);
    return false;
}

std::string AssetFolder() { return Beside("assets"); }
std::string SoundFolder() { return Beside("sounds"); }

std::string ReadAsset(std::string_view name) {
    const std::string path = AssetFolder() + "/" + std::string(name);
    if (!std::ifstream(path)) LogError("The text \"" + std::string(name) + "\" is missing");
    return ReadFile(path);
}

bool PictureExists(std::string_view name) {
    // Read once: the table asks for some in each frame.
    static const std::set<std::string, std::less<>> names = [] {
        std::set<std::string, std::less<>> found;
        std::error_code failed;
        const std::filesystem::path folder = AssetFolder();
        for (std::filesystem::recursive_directory_iterator file(folder, failed), end; file != end;
             file.increment(failed))
            if (file->path().extension() == ".svg")
                found.insert(file->path().lexically_relative(folder).replace_extension().string());
        return found;
    }();
    return names.contains(name);
}

std::string UserPicturesFolder() {
    const char* folder = g_get_user_special_dir(G_USER_DIRECTORY_PICTURES);
    return folder ? folder : "";
}

}  // namespace engine
