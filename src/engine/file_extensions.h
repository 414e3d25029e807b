#pragma once

#include <fstream>
#include <optional>
#include <string>
#include <string_view>
#include <utility>

namespace engine {

// Plain text files in one folder. ".txt" is added to a name that lacks it. A file that can't be made is logged and
// left out; a fault in the middle of writing or reading throws.
// The game itself uses none of this: what it saves lies in Preferences, and what it reads comes from engine/files.h.
class FileExtensions {
public:
    explicit FileExtensions(std::string folder) : basePath(std::move(folder)) {}
    const std::string& BasePath() const { return basePath; }

    void WriteTextFile(std::string_view path, std::string_view text) const;
    std::string ReadTextFile(std::string_view path) const;  // empty if there is none

    // At a whole path, with the folders that lead to it. `force` starts an existing file anew.
    static std::optional<std::fstream> CreateFile(const std::string& path, bool force = true);

private:
    std::string FullPath(std::string_view path) const;

    std::string basePath;
};

}  // namespace engine
