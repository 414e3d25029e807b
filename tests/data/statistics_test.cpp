/*
 * Exercises what a local store remembers about matches: counters, tournament results, icon
 * progress and recent matches. The fixture supplies a new store and its preferences, and the
 * record taken from the store writes into those preferences, so tests can check a value through
 * either. Most tests also pass records through their text form, in which ↂ parts key from value
 * and ↇ parts the entries. Importing such text replaces what was held, and malformed entries are
 * dropped without spoiling their neighbours.
 */
#include <gtest/gtest.h>

#include "data/fresh_store.h"
#include "data/record_content.h"

using data::GetsureiKaiRecordType;
using data::MatchKind;
using data::RecordData;
using data::RecordType;

// FreshStore is a base because bases are constructed before members: store must exist when the
// initializer of record calls it.
struct StatisticsTest : testing::Test, FreshStore {
    RecordData record = store.Statistics();
};

TEST(MatchKind, CountsDifferentlyForEachRecord) {
    struct Case {
        const char* name;
        MatchKind match;
        bool statistics, diary, history;
    };
    // Three players and online differ from the local row in statistics alone, while the friend
    // room, which differs from online by one flag, counts nowhere. A lesson is the one row kept
    // out of the diary but counted elsewhere.
    const Case cases[] = {
        {"local", {}, true, true, true},
        {"tournament", {.mode = data::MatchMode::GetsureiKai}, true, true, true},
        {"three players", {.isSanmaMode = true}, false, true, true},
        {"online", {.mode = data::MatchMode::Online}, false, true, true},
        {"friend room", {.mode = data::MatchMode::Online, .friendOnlineMode = true}, false, false, false},
        {"while waiting", {.mode = data::MatchMode::OnlineMatchingWait}, false, false, false},
        {"replay", {.replaying = true}, false, false, false},
        {"lesson played live", {.mode = data::MatchMode::Tutorial}, true, false, true},
    };
    for (const Case& c : cases) {
        EXPECT_EQ(CountsForStatistics(c.match, 0), c.statistics) << c.name;
        EXPECT_EQ(CountsForDiary(c.match), c.diary) << c.name;
        EXPECT_EQ(CountsForHistory(c.match), c.history) << c.name;
    }
    // An empty match is the local one, which counts for seat 0 in the first row, so the seat alone
    // decides here. The data:: prefix is needed because {} gives argument-dependent lookup no type
    // to work with.
    EXPECT_FALSE(data::CountsForStatistics({}, 1)) << "somebody else's seat";
}

TEST_F(StatisticsTest, CountsTheUserOfALocalMatch) {
    record.UpdateKey(0, RecordType::userHoraCount, 1);
    record.UpdateKeyOption(0, RecordType::yakuIndexStart, 9, 2);
    record.UpdateKey(0, RecordType::userHoraPointSum, 2'000'000'000);
    // The true sum is 4,000,000,000, more than an int holds, so the counter has to stop at
    // 2147483647 instead of wrapping to a negative number.
    record.UpdateKey(0, RecordType::userHoraPointSum, 2'000'000'000);
    // Neither this online count nor the three-player value below may leak into the local record,
    // which must still read 1 and 0.
    store.Statistics({.mode = data::MatchMode::Online}).UpdateKey(0, RecordType::userHoraCount, 1);
    store.Statistics({.isSanmaMode = true}).SetKey(0, RecordType::nowRensho, 5);
    EXPECT_EQ(record.GetKey(RecordType::userHoraCount), 1);
    EXPECT_EQ(record.GetKeyOption(RecordType::yakuIndexStart, 9), 2);
    EXPECT_EQ(record.GetKey(RecordType::userHoraPointSum), 2147483647) << "stays at the limit";
    EXPECT_EQ(record.GetKey(RecordType::nowRensho), 0);
    EXPECT_EQ(preferences.GetInt("Record1209"), 2);
}

TEST_F(StatisticsTest, WriteAFreshStoreAsAText) {
    const auto entries = data::StringToListFromat(record.GetInheritanceString());
    ASSERT_EQ(entries.size(), 90u + rules::YakuNameLength + rules::YakuManNameLength);
    EXPECT_TRUE(record.GetInheritanceString().starts_with("0ↂ0ↇ1ↂ0ↇ2ↂ0ↇ"));
    // Keys are not positions: the entry at index 76 already has key 900.
    EXPECT_EQ(entries[76].key, "900");
    EXPECT_EQ(entries.back().key, "1319");
    EXPECT_EQ(record.GetGetsureiKaiInheritanceString(), "EventIDMaxKeyↂ1");
    EXPECT_EQ(store.Icons().GetInheritanceString(), "0ↂ0ↇ1ↂ0ↇ2ↂ0ↇ3ↂ0ↇ4ↂ0ↇ5ↂ0ↇ6ↂ0ↇ7ↂ0ↇ8ↂ0ↇ9ↂ0");
    EXPECT_EQ(store.history.GetInheritanceString(), "");
    EXPECT_EQ(store.diary.ToSaveString(), "");
}

TEST_F(StatisticsTest, ReplaceTheirCountersByThoseOfAText) {
    record.UpdateKey(0, RecordType::kyokuCount, 8);
    // Key 4 comes twice and the later value wins, with its space and plus sign accepted. The
    // entries for 6, 7, 8 and x lack a value, hold a fraction, have a second separator or have no
    // numeric key. Key 2000 is kept although a fresh store writes none above 1319, and kyokuCount
    // falls to 0 because the text does not name it.
    record.SetInheritanceString("4ↂ12ↇ4ↂ +15ↇ5ↂ3ↇ6ↇ7ↂ1.5ↇ8ↂ1ↂ1ↇxↂ9ↇ2000ↂ7ↇ");
    EXPECT_EQ(record.GetKey(RecordType::kyokuCount), 0);
    EXPECT_EQ(record.GetKey(4), 15);
    EXPECT_EQ(record.GetKey(5), 3);
    EXPECT_EQ(record.GetKey(7) + record.GetKey(8), 0);
    EXPECT_EQ(record.GetKey(2000), 7);
}

TEST_F(StatisticsTest, KeepTheServersCopyApart) {
    RecordData online = store.Statistics();
    // Must come before the import, since it selects the preference names that the import writes
    // to. Otherwise the 12 would land under the names that record reads.
    online.SetPrefsKey(false, true);
    online.SetInheritanceString("4ↂ12");
    EXPECT_EQ(record.GetKey(4), 0);
    EXPECT_EQ(preferences.GetInt("RecordOnlineSanma4"), 12);
}

TEST_F(StatisticsTest, CountTournamentsByEventAndLength) {
    record.UpdateGetsureiKaiEventIDMax(12);
    record.UpdateGetsureiKaiData(GetsureiKaiRecordType::rank, 12, 4, true);
    record.UpdateGetsureiKaiData(GetsureiKaiRecordType::rank, 3, 1, true);
    record.UpdateGetsureiKaiData(GetsureiKaiRecordType::reachCount, 12, 5, false);
    EXPECT_EQ(preferences.GetInt("GetsureiKaiRecord212"), 4);
    EXPECT_EQ(record.GetGetsureiKaiDataSum(GetsureiKaiRecordType::rank, true), 5);
    const std::string text = record.GetGetsureiKaiInheritanceString();
    // A key is the type digit followed by the event, with G in front when tofuMode is false: rank
    // is 2, so event 12 gives 212, and reachCount is 7, giving G712. Event 3 precedes 12 although
    // it was recorded later.
    EXPECT_EQ(text, "EventIDMaxKeyↂ12ↇ23ↂ1ↇ212ↂ4ↇG712ↂ5");

    FreshStore other;
    RecordData copy = other.store.Statistics();
    // The copy knows a later event than the text does. Importing must clear its counters up to its
    // own maximum of 20, not just up to the 12 in the text, or the two kyoku values would survive.
    copy.UpdateGetsureiKaiEventIDMax(20);
    for (const bool tofuMode : {true, false}) copy.UpdateGetsureiKaiData(GetsureiKaiRecordType::kyoku, 20, 9, tofuMode);
    copy.SetGetsureiKaiInheritanceString(text);
    EXPECT_EQ(copy.GetGetsureiKaiEventIDMax(), 20) << "never falls";
    for (const bool tofuMode : {true, false})
        EXPECT_EQ(copy.GetGetsureiKaiData(GetsureiKaiRecordType::kyoku, 20, tofuMode), 0);
    EXPECT_EQ(copy.GetGetsureiKaiData(GetsureiKaiRecordType::reachCount, 12, false), 5);
}

TEST_F(StatisticsTest, IgnoreEventsThatCannotBe) {
    // The huge maximum is refused, so it stays at 1. The other entries have an event out of range,
    // no event, no type, a negative event or no key at all.
    record.SetGetsureiKaiInheritanceString("EventIDMaxKeyↂ2147483647ↇ110000ↂ5ↇG1ↂ5ↇGↂ5ↇ1-3ↂ5ↇↂ1");
    EXPECT_EQ(record.GetGetsureiKaiInheritanceString(), "EventIDMaxKeyↂ1");
    preferences.SetInt("EventIDMaxKey", 2147483647);  // as an earlier build may have stored it
    // The sum has to end even with this stored maximum; an int counter running up to and including
    // it would overflow.
    EXPECT_EQ(record.GetGetsureiKaiDataSum(GetsureiKaiRecordType::rank, true), 0);
}

TEST_F(StatisticsTest, UnlockIconsOutsideFriendRooms) {
    data::UserIconRecord icons = store.Icons();
    icons.UpdateKey(data::UserIconRecordType::YakumanCount, 2);
    store.Icons({.mode = data::MatchMode::Online, .friendOnlineMode = true})
        .UpdateKey(data::UserIconRecordType::YakumanCount, 1);
    EXPECT_EQ(icons.GetKey(data::UserIconRecordType::YakumanCount), 2);
    // The spaces around the key are ignored, so BaimanCount, which is key 5, gets the 3.
    // YakumanCount is absent from the text and drops from 2 to 0.
    icons.SetInheritanceString(" 5 ↂ3");
    EXPECT_EQ(icons.GetKey(data::UserIconRecordType::YakumanCount), 0);
    EXPECT_EQ(icons.GetKey(data::UserIconRecordType::BaimanCount), 3);
}

TEST_F(StatisticsTest, KeepTheLastTenMatchesOfEachKind) {
    store.history.AddData({.battleType = 1, .rank = 4, .point = -500});
    for (int i = 1; i <= 11; i++) store.history.AddData({.battleType = 0, .rank = 1, .point = i});
    // The text holds twelve matches, the newest last and the earlier ones grouped by battleType.
    // GetAllData then yields eleven: points 2 to 11 of type 0 and the single match of type 1,
    // which the others do not push out.
    EXPECT_EQ(store.history.GetInheritanceString(),
              "0^1^1|0^1^2|0^1^3|0^1^4|0^1^5|0^1^6|0^1^7|0^1^8|0^1^9|0^1^10|1^4^-500|0^1^11");
    const auto all = store.history.GetAllData();
    ASSERT_EQ(all.size(), 11u);
    EXPECT_EQ(all.front().point, 2);
    // Three entries survive and come back ordered by battleType. The rest have too few or too many
    // fields, a type outside 0 to 5, a letter for a number, or nothing.
    store.history.SetInheritanceString("5^1^1|1^2^3|1^2|6^1^1|-1^1^1|1^2^3^4|1^x^3||0^3^2");
    EXPECT_EQ(store.history.GetInheritanceString(), "0^3^2|1^2^3|5^1^1");
}
