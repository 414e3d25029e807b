#pragma once

#include <array>
#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

#include "data/saved.h"

namespace data {

// The developer's switches. Every launch begins with the debug mode off; while it is off, none of them holds but the
// forced draw and discard.
class Debug {
    engine::Preferences& store;

public:
    Debug(engine::Preferences& store, std::filesystem::path folder) : store(store), folder(std::move(folder)) {}

    bool debugMode = false;
    int userIndexOverride = -1;  // the seat forced on the user; -1 none

    bool NotDataSend() const { return debugMode && notDataSend; }
    bool ReproductionLocalSave() const { return debugMode && reproductionLocalSave; }
    bool FastKyokuEnd() const { return debugMode && fastKyokuEnd; }
    bool DoraTest() const { return debugMode && doraTest; }
    int AINakiRandamPar() const { return debugMode ? aINakiRandamPar : -1; }  // per cent of calls made at random
    void SetAINakiRandamPar(int percent) { aINakiRandamPar = percent; }
    // The kind of tile that the computer player on this seat has to discard; -1 none.
    int DaHaiSelectForceID(int seat) const { return seat == daHaiSelectForceTargetID ? daHaiSelectForceDebugID : -1; }
    int daHaiSelectForceDebugID = -1;
    int daHaiSelectForceTargetID = 0;
    // The same for what a seat draws.
    int TsumoForceID(int seat) const { return seat == tsumoTargetDebugID ? tsumoDebugID : -1; }
    int tsumoDebugID = -1;
    int tsumoTargetDebugID = 0;

    // By seat: the kinds of its starting hand, and whether the next deal gives them. The panel stores its choices.
    std::array<std::array<int, 13>, 4> StartTeHaiDebugID{};
    std::array<bool, 4> StartTeHaiDebugActive{};
    int TehaiChoice(int seat, std::size_t slot) const;
    void SetTehaiChoice(int seat, std::size_t slot, int choice);
    bool startDebugDialogOpen = false;

    // The computer plays the user's seat.
    bool UseDaiuchi() const { return debugMode && userUseAi; }
    Saved<bool> userUseAi{store, "UserUseAiSave", false};
    static constexpr int UserAiLevel = 2;  // whatever was chosen
    Saved<int> userAiLevelSave{store, "UserAiLevelSave", UserAiLevel};

    // The log of the running hand, for the debug panel.
    void DebugLogPrint(std::string_view text);
    std::vector<std::string> logList;
    int logPrintIndex = 0;  // the entry on show

    // Appends to a file below the data folder, such as "/_Debug/TextDebug.txt".
    void SaveText(std::string_view path, std::string_view text) const;
    void TextDebug(std::string_view text) const;

private:
    std::filesystem::path folder;
    bool notDataSend = true;
    bool reproductionLocalSave = false;
    bool fastKyokuEnd = false;
    bool doraTest = false;
    int aINakiRandamPar = -1;
};

}  // namespace data
