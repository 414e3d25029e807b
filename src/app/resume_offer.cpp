#include "app/resume_offer.h"

#include "data/store.h"
#include "rules/names.h"
#include "table/flow/match_runner.h"
#include "table/record/match_state.h"

namespace app {

std::string InterruptedMatch(data::Store& store) {
    const std::string save = store.saveData.restartHalfwayData;
    if (save.empty()) return {};
    table::MatchState match;
    if (!table::Resume(match, store, save).empty()) {
        store.saveData.restartHalfwayData = "";
        return {};
    }
    std::string text = match.getsureiKaiMode ? "月例会" : "通常対局";
    text += match.TofuMode() ? " 東風戦 " : " 半荘戦 ";
    text += rules::GetKyokuName(match.ba, match.kyoku, match.honba);
    return text + " 現状" + rules::GetKansuji(table::GetPaifuUserRank(match.reproduction, 0) + 1) + "位";
}

// The save stays until the hand has caught up: closing the game before that loses nothing.
bool RestartHalway(table::MatchState& match, data::Store& store) {
    return table::Resume(match, store, store.saveData.restartHalfwayData.Get()).empty();
}

void NonRestartHalway(table::MatchState& match, data::Store& store) {
    data::RecordData records = store.Statistics();
    records.SetKey(0, data::RecordType::nowRensho, 0);
    records.SetKey(0, data::RecordType::nowRenshoPoint, 0);
    table::DeleteRestartData(match, store);
}

}  // namespace app
