/*
 * Pins down the order of diary records with equal dates, the forms in which dates are written, and
 * how many records the debug buttons add to a fresh store.
 */
#include "records/diary_list.h"

#include <gtest/gtest.h>

#include "data/fresh_store.h"
#include "records/diary_debug.h"

using namespace records;
using namespace std::chrono;

namespace {

// Sorting swaps distant records and is not stable. For 221 ascending, a and c change places, which
// leaves cba where a stable sort gives cab. Replacing the algorithm would change what players see.
TEST(DiaryList, LeavesEqualDatesAsTheExchangesDo) {
    // A digit is the day of a record, a letter its place in the diary.
    const struct {
        std::string_view days, ascending, descending;
    } cases[] = {
        {"", "", ""}, {"111", "abc", "abc"}, {"221", "cba", "abc"}, {"112", "abc", "cba"}, {"22132", "cbaed", "dbaec"},
    };
    for (const auto& c : cases) {
        DiaryList list;
        // The digit's character code is used as the day number, which keeps the order.
        for (const char day : c.days) list.push_back({.id = int(list.size()), .insertDatetime = local_days{days{day}}});
        const auto order = [&](bool ascending) {
            std::string places;
            for (const auto& record : SortDatetime(list, ascending)) places += char('a' + record.id);
            return places;
        };
        EXPECT_EQ(order(true), c.ascending) << c.days;
        EXPECT_EQ(order(false), c.descending) << c.days;
    }
}

// Months, days and hours are padded in the backup form alone; minutes are padded in both.
TEST(DiaryList, WritesDates) {
    const data::DateTime time = local_days{year{2024} / 3 / 5} + 7h + 8min + 9s;
    EXPECT_EQ(DateText({.insertDatetime = time}), "2024年3月5日 7:08");
    EXPECT_EQ(DateText({.type = data::DiaryType::SpecialRanking, .insertDatetime = time}), "2024年3月5日");
    EXPECT_EQ(BackupDateText(time), "2024年03月05日 07:08");
}

struct DiaryTools : testing::Test, FreshStore {};

TEST_F(DiaryTools, AddRecordsInTheDebugModeOnly) {
    DiaryDebug tools(store, engine::Random(1));
    const auto added = [&](auto click) {
        const std::size_t before = store.diary.AllData().size();
        std::invoke(click, tools);
        return store.diary.AllData().size() - before;
    };
    // Ten clicks together make one record.
    const auto tenGames = [](DiaryDebug& debug) {
        for (int i = 0; i < 10; i++) debug.ClickGameCount(DiaryDebug::matches[0]);
    };
    for (const bool debugMode : {false, true}) {
        store.debug.debugMode = debugMode;
        EXPECT_EQ(added(&DiaryDebug::ClickYakumanAll), debugMode ? 140u : 0u);
        EXPECT_EQ(added(&DiaryDebug::ClickKazoeYakumanAll), debugMode ? 7u : 0u);
        // The bool compares as a count of 1 or 0.
        EXPECT_EQ(added(&DiaryDebug::ClickYakuman), debugMode);
        EXPECT_EQ(added(&DiaryDebug::ClickKazoeYakuman), debugMode);
        EXPECT_EQ(added(tenGames), debugMode);
    }
}

}  // namespace
