#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include "data/store.h"
#include "engine/preferences.h"
#include "support/folder.h"

// A game that is killed in the middle of a frame leaves the books as they were before it, not half written.
TEST(Saving, AFrameIsKeptWholeOrNotAtAll) {
    const TestFolder folder;
    const auto open = [&] { return std::move(engine::OpenPreferences(folder / "saved").preferences); };
    for (const bool flushed : {false, true}) {
        const pid_t child = fork();
        if (child == 0) {
            const auto preferences = open();
            data::Store store(*preferences, [] { return data::DateTime(std::chrono::days{19000}); }, "/nowhere");
            store.Statistics().UpdateKey(0, data::RecordType::userHoraCount, 1);
            store.Icons().UpdateKey(data::UserIconRecordType::ManganCount, 1);
            store.diary.SaveKazoeYakuman(data::GameMode::CpuGame, data::MahjongType::Tompu);
            store.history.AddData({});
            store.settings.SetKey(rules::SettingType::Uradora, 1);
            store.saveData.newsWatch.Set(1);
            store.saveData.doraMark = true;
            if (flushed) store.saveData.restartHalfwayData = "";  // the end of a match must not be lost
            _exit(0);
        }
        waitpid(child, nullptr, 0);
        const auto preferences = open();
        for (const char* key : {"Record4", "UserIconRecordKey3", "fSXBsdwW6XZ25jAi2ScCiqFZMkfNwWQp1",
                                "RecordGrapthDataSave", "SettingUradora", "NewsWatchSave1", "DoraMarkSave"})
            EXPECT_EQ(preferences->Has(key), flushed) << key;
    }
}
