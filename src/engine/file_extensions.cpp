#include "engine/file_extensions.h"

#include <fmt/format.h>

#include <cerrno>
#include <filesystem>
#include <iterator>

#include "engine/log.h"

namespace engine {
namespace {

namespace fs = std::filesystem;

std::nullopt_t Diagnose(std::string_view title, const fs::path& path, std::error_code error) {
    LogInfo(
        fmt::format("{}\nPath : {}\nException : {}\nパーミッションを許可していない可能性があります\n"
                    "OtherSettingsのWriteAccessがExternal(SDCard)になっていない可能性があります",
                    title, path.string(), error.message()));
    return std::nullopt;
}

}  // namespace

std::optional<std::fstream> FileExtensions::CreateFile(const std::string& path, bool force) {
    if (path.empty()) return std::nullopt;
    std::error_code error;
    const fs::path folder = fs::path(path).parent_path();
    if (!folder.empty()) fs::create_directories(folder, error);
    if (error) return Diagnose("フォルダ作成失敗", folder, error);

    const bool exists = fs::is_regular_file(path, error), keep = exists && !force;
    if (exists && force && !fs::remove(path, error)) return Diagnose("ファイル削除失敗", path, error);
    std::fstream file(path, std::ios::in | std::ios::out | (keep ? std::ios::openmode() : std::ios::trunc));
    if (file) return file;
    return Diagnose(keep ? "ファイルオープン" : "ファイル作成失敗", path, {errno, std::generic_category()});
}

std::string FileExtensions::FullPath(std::string_view path) const {
    const std::string full = fmt::format("{}/{}", basePath, path);
    return full.find(".txt") == full.npos ? full + ".txt" : full;
}

void FileExtensions::WriteTextFile(std::string_view path, std::string_view text) const {
    const std::string full = FullPath(path);
    LogInfo("FileExtensions.WriteTextFile(string path, string text) Path : " + full);
    std::optional<std::fstream> file = CreateFile(full);
    if (!file) return;
    file->exceptions(std::ios::failbit | std::ios::badbit);
    *file << text;
    file->close();
}

std::string FileExtensions::ReadTextFile(std::string_view path) const {
    const std::string full = FullPath(path);
    LogInfo("FileExtensions.ReadTextFile(string path) Path : " + full);
    if (!fs::is_regular_file(full)) return "";
    std::ifstream file(full);
    file.exceptions(std::ios::failbit | std::ios::badbit);
    std::string text(std::istreambuf_iterator<char>(file), {});
    if (constexpr std::string_view byteOrderMark = "\xef\xbb\xbf"; text.starts_with(byteOrderMark))
        text.erase(0, byteOrderMark.size());
    LogInfo(text);
    return text;
}

}  // namespace engine
