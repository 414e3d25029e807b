#include "records/diary_debug.h"

#include "data/store.h"

namespace records {

DiaryDebug::Match DiaryDebug::AnyMatch() {
    return {data::GameMode(random.Range(int(data::GameMode::CpuGame), int(data::GameMode::FreeGame) + 1)),
            data::MahjongType(random.Range(0, int(data::MahjongType::SanmaHanchan) + 1))};
}

void DiaryDebug::ClickYakuman() {
    if (!store.debug.debugMode) return;
    const auto [mode, type] = AnyMatch();
    store.diary.SaveYakuman(mode, type, rules::YakuManName(random.Range(0, rules::YakuManNameLength)));
}

void DiaryDebug::ClickKazoeYakuman() {
    if (!store.debug.debugMode) return;
    const auto [mode, type] = AnyMatch();
    store.diary.SaveKazoeYakuman(mode, type);
}

void DiaryDebug::ClickYakumanAll() {
    if (!store.debug.debugMode) return;
    for (const auto [mode, type] : matches)
        for (int yakuman = 0; yakuman < rules::YakuManNameLength; yakuman++)
            store.diary.SaveYakuman(mode, type, rules::YakuManName(yakuman));
}

void DiaryDebug::ClickKazoeYakumanAll() {
    if (!store.debug.debugMode) return;
    for (const auto [mode, type] : matches) store.diary.SaveKazoeYakuman(mode, type);
}

void DiaryDebug::ClickGameCount(Match match) {
    if (store.debug.debugMode) store.diary.AddGameCount(match.mode, match.type);
}

}  // namespace records
