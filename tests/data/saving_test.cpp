#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include "data/store.h"
#include "engine/files.h"
#include "engine/preferences.h"
#include "support/expected_error.h"
#include "support/folder.h"
#include "support/full_disk.h"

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

TEST(Saving, ASecretLeavesThePreferencesAndIsReplacedWholeOrNotAtAll) {
    const TestFolder folder;
    const std::string saved = folder / "saved", key = "FriendPasswordSaveKey", file = folder / ("credentials/" + key);
    engine::OpenPreferences(saved).preferences->SetString(key, "ひみつ");  // as an earlier build left it
    const auto stored = [&](const std::function<void(data::SaveData&)>& change = [](data::SaveData&) {}) {
        const auto preferences = engine::OpenPreferences(saved).preferences;
        data::SaveData data(*preferences, folder / "");
        const std::string before = data.friendPasswordSave.Get();
        change(data);
        return before;
    };
    EXPECT_EQ(stored(), "ひみつ");
    EXPECT_EQ(engine::ReadFile(saved).find("ひみつ"), std::string::npos);
    EXPECT_EQ(std::filesystem::status(file).permissions(), std::filesystem::perms(0600));

    const ExpectedError told("Nothing could be written");
    stored([](data::SaveData& data) {
        const FullDisk full(4);
        data.friendPasswordSave = "another";
        EXPECT_EQ(data.friendPasswordSave.Get(), "another") << "it holds until the end";
    });
    EXPECT_EQ(told.Count(), 1);
    EXPECT_EQ(stored([](data::SaveData& data) { data.friendPasswordSave = "another"; }), "ひみつ");
    EXPECT_EQ(stored(), "another");
}
