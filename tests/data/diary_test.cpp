#include <gtest/gtest.h>

#include "data/fresh_store.h"

using namespace std::chrono;
using data::DiaryRecord;
using data::DiaryType;
using data::GameMode;
using data::MahjongType;

struct DiaryTest : testing::Test, FreshStore {
    data::DiaryData& diary = store.diary;

    std::vector<int> Values(DiaryType type) const {
        std::vector<int> values;
        for (const DiaryRecord& record : diary.AllData())
            if (record.type == type) values.push_back(record.value);
        return values;
    }
    std::string LastText() const { return diary.AllData().back().GetText(*store.features.rankings); }
};

TEST_F(DiaryTest, BringsEveryDayMilestoneToAPlayerWhoComesBack) {
    const data::DateTime registration = now;
    now += days{5} + hours{23};
    diary.SavePlayDayCount(registration);
    EXPECT_TRUE(diary.AllData().empty());
    now = registration + days{400};
    diary.SavePlayDayCount(registration);
    diary.SavePlayDayCount(registration);
    EXPECT_EQ(Values(DiaryType::PlayDayCount), (std::vector{7, 30, 100, 200, 365}));
    EXPECT_EQ(diary.AllData()[1].insertDatetime, registration + days{29});
    EXPECT_EQ(LastText(), "1年間経ちました。");
}

TEST_F(DiaryTest, CountsItsDaysFromTheFirstRegistration) {
    diary.SaveStartDate(GameMode::None, now);
    now += days{7};
    diary.SaveStartDate(GameMode::None, now);
    diary.SavePlayDayCount(now);
    EXPECT_EQ(Values(DiaryType::PlayDayCount), std::vector{7});
}

TEST_F(DiaryTest, BringsOneGameMilestoneAGame) {
    for (int game = 0; game < 12; game++) diary.AddGameCount(GameMode::CpuGame, MahjongType::Tompu);
    EXPECT_EQ(Values(DiaryType::GameCount), std::vector{10});
    EXPECT_EQ(diary.AllData()[0].ToSaveString(), "1ↂ2ↂ3ↂ2024/03/15 12:00:00ↂ1ↂ0ↂ10");
    diary.SaveGameCount(GameMode::FreeGame, MahjongType::SanmaHanchan, 150);
    EXPECT_EQ(LastText(), "フリー対局三麻戦で10回対局しました。");
    diary.AddGameCount(GameMode::FreeGame, MahjongType::SanmaHanchan);
    EXPECT_EQ(LastText(), "フリー対局三麻戦で100回対局しました。");
    diary.SaveGameCount(GameMode::CpuGame, MahjongType::SanmaHanchan, 5000);
    EXPECT_EQ(diary.AllData().size(), 3u) << "no milestones for local games of three";
}

TEST_F(DiaryTest, KeepsTheEarliestStart) {
    diary.SaveStartDate(GameMode::FreeGame, now);
    EXPECT_TRUE(diary.AllData().empty()) << "the server may know an earlier one";
    diary.SetIsCreateDiaryData(true);
    diary.SaveStartDate(GameMode::None, now);
    diary.SaveStartDate(GameMode::FreeGame, now);
    diary.SaveStartDate(GameMode::FreeGame, now + days{1});
    diary.SaveStartDate(GameMode::FreeGame, now - days{1});
    ASSERT_EQ(diary.AllData().size(), 2u);
    EXPECT_EQ(diary.AllData()[1].id, 2);
    EXPECT_EQ(diary.AllData()[1].insertDatetime, now - days{1});
    EXPECT_EQ(LastText(), "フリー対局に参加しました。");
}

TEST_F(DiaryTest, TellsOfYakumanAndBestScores) {
    diary.SaveYakuman(GameMode::CpuGame, MahjongType::Tompu, rules::YakuManName::Daisangen);
    EXPECT_EQ(LastText(), "大三元を達成しました。\n（通常対局東風戦）");
    diary.SaveKazoeYakuman(GameMode::GetsureiKai, MahjongType::Hanchan);
    EXPECT_EQ(LastText(), "数え役満を達成しました。\n（月例会半荘戦）");
    EXPECT_FALSE(diary.SaveMaxTensu(GameMode::FreeGame, MahjongType::Hanchan, 0));
    EXPECT_TRUE(diary.SaveMaxTensu(GameMode::FreeGame, MahjongType::Hanchan, 52300));
    EXPECT_FALSE(diary.SaveMaxTensu(GameMode::FreeGame, MahjongType::Hanchan, 52300));
    EXPECT_EQ(LastText(), "52300点で最高記録を更新しました。\n（フリー対局半荘戦）");
}

TEST_F(DiaryTest, DatesARankingByItsMonth) {
    struct Names : data::Rankings {
        std::string TypeName(bool getsureiKai, int) const override { return getsureiKai ? "月例" : "順位"; }
        std::string ValueText(int, float value) const override { return std::to_string(int(value)) + "点"; }
    } names;
    now = local_days{2023y / December / 31};
    diary.SaveSpecialRanking(GameMode::FreeGame, MahjongType::Tompu, 7);
    diary.SaveSpecialRanking(GameMode::FreeGame, MahjongType::Tompu, 7);
    ASSERT_EQ(diary.AllData().size(), 1u);
    DiaryRecord result = diary.AllData()[0];
    EXPECT_EQ(result.insertDatetime, local_days{2024y / January / 1});
    result.eventPoint = 100000.5f;
    EXPECT_EQ(result.GetText(names), "2023年12月のフリー対局東風戦\n『順位』は100000点でした。");
    result.eventRank = 3;
    EXPECT_EQ(result.GetText(names), "2023年12月のフリー対局東風戦\n『順位』は3位でした。");
    EXPECT_EQ(result.ToSaveString(), "1ↂ5ↂ6ↂ2024/01/01 0:00:00ↂ3ↂ0ↂ7ↂ0ↂ100000.5ↂ3");
    diary.Save(result);
    EXPECT_EQ(diary.AllData(), std::vector{result}) << "replaced in place";
}

TEST_F(DiaryTest, SurvivesRestartAndRestore) {
    diary.SaveMaxTensu(GameMode::FreeGame, MahjongType::Tompu, 40000);
    diary.SaveGameCount(GameMode::CpuGame, MahjongType::Tompu, 10);
    diary.SaveKazoeYakuman(GameMode::CpuGame, MahjongType::Tompu);
    EXPECT_EQ(data::DiaryData(preferences, store.now).AllData(), diary.AllData());

    FreshStore other;
    other.store.diary.SaveKazoeYakuman(GameMode::CpuGame, MahjongType::Tompu);
    other.store.diary.Import(diary.ToSaveString());
    EXPECT_EQ(other.store.diary.AllData(), diary.AllData());
    EXPECT_EQ(other.store.diary.GetMaxTensu(GameMode::FreeGame, MahjongType::Tompu), 40000);
    other.store.diary.SaveKazoeYakuman(GameMode::CpuGame, MahjongType::Tompu);
    EXPECT_EQ(other.store.diary.AllData().back().id, 4);
    other.store.diary.Import("");
    EXPECT_TRUE(other.store.diary.AllData().empty());
    EXPECT_EQ(other.store.diary.GetMaxTensu(GameMode::FreeGame, MahjongType::Tompu), 0);
}

TEST_F(DiaryTest, SkipsDamagedRecordsAndKeepsTheRest) {
    diary.Import(
        "1ↂ3ↂ4ↂ2024-03-15T12:00:00ↂ1ↂ0ↇ"  // another device's date
        "2ↂ9ↂ4ↂ2024/03/15 12:00:00ↂ1ↂ0ↇ"  // no such kind
        "3ↂ3ↂ4ↂyesterdayↂ1ↂ0ↇ"            //
        "4ↂ4ↂ4ↂ2024/03/15 12:00:00ↂ1ↂ0ↇ"  // the yakuman is missing
        "5ↂ5ↂ4ↂ2024/03/15 12:00:00ↂ3ↂ0ↂ1ↂ1ↂnanↂ1ↇ"
        "2147483647ↂ3ↂ4ↂ2024/03/15 12:00:00ↂ1ↂ0ↇ"
        "6ↂ2ↂ3ↂ2024/03/15 12:00:00ↇↇ");  // only the common fields
    ASSERT_EQ(diary.AllData().size(), 3u);
    EXPECT_EQ(diary.AllData()[0].insertDatetime, now);
    EXPECT_EQ(diary.AllData()[1].id, 2) << "a number without end would hide what comes after it";
    EXPECT_EQ(diary.AllData()[2].type, DiaryType::GameCount);

    const std::string key = "fSXBsdwW6XZ25jAi2ScCiqFZMkfNwWQp";
    preferences.SetString(key + "1", "damaged");
    preferences.SetString(key + "3", "2147483647ↂ3ↂ4ↂ2024/03/15 12:00:00ↂ1ↂ0");
    preferences.SetInt("JcSsj9QWPjLPVpxFEP7T7yZUtR4bLx6A", 2147483647);
    data::DiaryData again(preferences, store.now);
    EXPECT_EQ(again.AllData().size(), 2u);
    EXPECT_EQ(preferences.GetString(key + "1"), "damaged");
    again.SaveKazoeYakuman(GameMode::CpuGame, MahjongType::Tompu);
    EXPECT_EQ(again.AllData().back().id, 4);
}
