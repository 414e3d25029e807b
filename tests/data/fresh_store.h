#pragma once

#include <filesystem>

#include "data/store.h"
#include "engine/preferences.h"

// A store in memory, and a clock that a test sets.
struct FreshStore {
    data::DateTime now = std::chrono::local_days{std::chrono::year{2024} / 3 / 15} + std::chrono::hours{12};
    engine::Preferences preferences;
    data::Store store{preferences, [this] { return now; }, std::filesystem::temp_directory_path()};
};
