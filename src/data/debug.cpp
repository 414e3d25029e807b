#include "data/debug.h"

#include <fstream>

#include "engine/log.h"
#include "engine/preferences.h"

namespace data {

namespace {

// The first characters of a text, counted as the player sees them and not as bytes.
std::string_view Front(std::string_view text, int characters) {
    for (std::size_t at = 0; at < text.size(); at++)
        if ((text[at] & 0xC0) != 0x80 && characters-- == 0) return text.substr(0, at);
    return text;
}

std::string TehaiKey(int seat, std::size_t slot) {
    return "TEhAIPREFS_" + std::to_string(seat) + "_" + std::to_string(slot);
}

}  // namespace

int Debug::TehaiChoice(int seat, std::size_t slot) const { return store.GetInt(TehaiKey(seat, slot)); }

void Debug::SetTehaiChoice(int seat, std::size_t slot, int choice) { store.SetInt(TehaiKey(seat, slot), choice); }

void Debug::DebugLogPrint(std::string_view text) {
    if (!debugMode || text.empty()) return;
    const std::string_view front = Front(text, 2000);
    logList.emplace_back(front);
    if (front.size() < text.size()) logList.back() += "\n・・・";
    logPrintIndex = int(logList.size()) - 1;
}

void Debug::SaveText(std::string_view path, std::string_view text) const {
    const std::filesystem::path file = folder / std::filesystem::path(path).relative_path();
    std::error_code error;
    std::filesystem::create_directories(file.parent_path(), error);
    std::ofstream dump(file, std::ios::app);
    if (!(dump << text << std::flush)) engine::LogWarning("Nothing could be written to " + file.string());
}

void Debug::TextDebug(std::string_view text) const { SaveText("/_Debug/TextDebug.txt", std::string(text) + "\n"); }

}  // namespace data
