#pragma once

#include <filesystem>
#include <functional>

#include "data/debug.h"
#include "data/diary.h"
#include "data/features.h"
#include "data/history.h"
#include "data/save_data.h"
#include "data/settings.h"
#include "data/statistics.h"
#include "data/user_icon_record.h"

namespace data {

// All that outlives a match, in one hand: the program makes one and hands it to whoever needs it.
struct Store {
    engine::Preferences& preferences;
    std::function<DateTime()> now;

    Features features;
    SaveData saveData;
    Settings settings{preferences, saveData};
    History history{preferences};
    DiaryData diary{preferences, now};
    Debug debug;

    Store(engine::Preferences& preferences, std::function<DateTime()> now, std::filesystem::path folder)
        : preferences(preferences),
          now(std::move(now)),
          saveData(preferences, folder),
          debug(preferences, std::move(folder)) {}

    // Small and made when needed: they carry the match that they count for.
    RecordData Statistics(const MatchKind& match = {}) { return RecordData(preferences, match); }
    UserIconRecord Icons(const MatchKind& match = {}) { return UserIconRecord(preferences, match); }
};

}  // namespace data
