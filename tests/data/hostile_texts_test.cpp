#include <gtest/gtest.h>

#include "data/fresh_store.h"
#include "support/mutation.h"

// Whatever a text held: what was taken from it reads back as the same.
struct HostileTexts : testing::Test, FreshStore {
    std::vector<std::string> parts = {"ↂ",          "ↇ",           "^",           "|", "G", "EventIDMaxKey",
                                      "2147483647", "-2147483648", "99999999999", " ", "1"};

    template <class Owner>
    void Survives(Owner& owner, const std::string& text, std::string (Owner::*write)() const,
                  void (Owner::*read)(std::string_view)) {
        Mutations(text, parts).Each([&](const std::string& hostile) {
            preferences.DeleteAll();
            (owner.*read)(hostile);
            const std::string taken = (owner.*write)();
            (owner.*read)(taken);
            ASSERT_EQ((owner.*write)(), taken) << hostile;
        });
    }
};

TEST_F(HostileTexts, Settings) {
    Survives(store.settings, store.settings.GetInheritanceString(), &data::Settings::GetInheritanceString,
             &data::Settings::SetInheritanceString);
}

TEST_F(HostileTexts, Statistics) {
    data::RecordData record = store.Statistics();
    Survives(record, record.GetInheritanceString(), &data::RecordData::GetInheritanceString,
             &data::RecordData::SetInheritanceString);
    Survives(record, "EventIDMaxKeyↂ12ↇ23ↂ1ↇ212ↂ4ↇG712ↂ5", &data::RecordData::GetGetsureiKaiInheritanceString,
             &data::RecordData::SetGetsureiKaiInheritanceString);
}

TEST_F(HostileTexts, Icons) {
    data::UserIconRecord icons = store.Icons();
    Survives(icons, icons.GetInheritanceString(), &data::UserIconRecord::GetInheritanceString,
             &data::UserIconRecord::SetInheritanceString);
}

TEST_F(HostileTexts, History) {
    Survives(store.history, "0^3^2|1^2^3|5^1^1", &data::History::GetInheritanceString,
             &data::History::SetInheritanceString);
}

TEST_F(HostileTexts, Diary) {
    store.diary.SavePlayDayCount(now - std::chrono::days{400});
    store.diary.SaveYakuman(data::GameMode::CpuGame, data::MahjongType::Tompu, rules::YakuManName::Suanko);
    store.diary.SaveSpecialRanking(data::GameMode::FreeGame, data::MahjongType::Tompu, 5);
    Survives(store.diary, store.diary.ToSaveString(), &data::DiaryData::ToSaveString, &data::DiaryData::Import);
}
