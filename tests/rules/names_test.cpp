/*
 * Compares texts made by the rules with fixed strings: numbers in kanji, names of hands by number,
 * winds read back from text, and printed lines of the event log. The tests share nothing and need
 * no match.
 */
#include "rules/names.h"

#include <gtest/gtest.h>

#include "rules/hands.h"

using namespace rules;

TEST(Names, Kansuji) {
    // A leading one is dropped before ten, hundred and thousand but kept before 万 and 億: 1000 is
    // 千, while 10'000 is 一万. A negative number gives an empty text.
    const std::pair<std::int64_t, const char*> cases[] = {
        {-5, ""},
        {0, "零"},
        {1, "一"},
        {10, "十"},
        {11, "十一"},
        {20, "二十"},
        {105, "百五"},
        {1000, "千"},
        {1001, "千一"},
        {10'000, "一万"},
        {25'000, "二万五千"},
        {110'000, "十一万"},
        {100'000'000, "一億"},
        {100'010'000, "一億一万"},
    };
    for (const auto& [number, text] : cases) EXPECT_EQ(GetKansuji(number), text);
}

TEST(Names, NumbersFromOutside) {
    EXPECT_EQ(GetName(YakuName(32)), "三連刻");
    // One past the last name gives an empty text, as does a number below zero.
    EXPECT_EQ(GetName(YakuName(YakuNameLength)), "");
    EXPECT_EQ(GetNameKana(YakuName(-1)), "");
    EXPECT_EQ(GetName(YakuManName(19)), "純正九蓮宝燈");
    EXPECT_EQ(GetName(YakuManName(YakuManNameLength)), "");
    EXPECT_EQ(ParseFan("西"), Fan::Sha);
    // A text that is no wind falls back to East.
    EXPECT_EQ(ParseFan("中"), Fan::Ton);
}

TEST(Names, LinesOfTheEventLog) {
    HaiData five(HaiType::Manzu, 5);
    TestSeat south;
    south.fan = Fan::Nan;
    const std::pair<PlayLogType, const char*> cases[] = {{PlayLogType::Tsumo, "南家 ツモ M5\n"},
                                                         {PlayLogType::TsumoAgari, "南家 ツモ和了 M5\n"},
                                                         {PlayLogType::RonReachImpossible, "南家 ロン不可 M5\n"}};
    for (const auto& [type, line] : cases) EXPECT_EQ((PlayLog{type, &five, &south}.Print()), line);
}
