#include "table/record/reproduction.h"

#include <gtest/gtest.h>

#include <functional>

#include "support/mutation.h"
#include "table/record/hand_text.h"

using rules::NakiType;
using table::ReproductionAction;
using table::ReproductionKyokuData;

TEST(HandRecord, ActionsHaveTheTextThatTravels) {
    const std::pair<ReproductionAction, const char*> cases[] = {
        {{3, NakiType::Tsumo, {101}, 0}, "3,9,101,0"},
        {{2, NakiType::AfterNakiPass, {}, 2}, "2,0,,2"},
        {{1, NakiType::Pon, {40, 41, 42}, 17}, "1,2,40#41#42,17"},
        {{0, NakiType::RonPass, {}, -1}, "0,-2,,-1"},
    };
    for (const auto& [action, text] : cases) {
        EXPECT_EQ(action.GetStringFormat(), text);
        ReproductionAction read;
        EXPECT_EQ(read.SetStringFormat(text), 0);
        EXPECT_EQ(read, action);
    }
}

TEST(HandRecord, ActionsSayWhatCannotBeRead) {
    const std::pair<const char*, int> cases[] = {{"", 1},      {"1,2", 2},   {"1,2,3,4,5", 2}, {"x,2,,1", 3},
                                                 {",2,,1", 3}, {"1,,,1", 4}, {"1,2,,", 5},     {"1,2,3", 0}};
    for (const auto& [text, code] : cases) EXPECT_EQ(ReproductionAction().SetStringFormat(text), code) << text;

    ReproductionAction action;
    EXPECT_EQ(action.SetStringFormat("1,2,40#x##42"), 0);
    EXPECT_EQ(action.haiOriginalIDList, (std::vector{40, 42}));
    EXPECT_EQ(action.paifuIndex, -1);
}

TEST(HandRecord, HasAFixedText) {
    ReproductionKyokuData hand;
    hand.ba = rules::Fan::Nan;
    hand.kyoku = 3;
    hand.honba = 1;
    hand.kyotakuPoint = 2000;
    hand.startUserBa = 2;
    hand.settingValues = {2, 27000};
    hand.playerPoint = {25000, 24000, 30000, -1000};
    hand.startYamaHaiOriginalIDList = {5, 3, 4};
    hand.recordReproductionList = {{0, NakiType::Tsumo, {3}, 0}, {0, NakiType::Dahai, {3}, 1}};
    hand.userIcon = {1, 2, 3, 4};
    hand.userDegree = {5, 6, 7, 8};
    const std::string old = "1_3_1_2000_2_0_25000^24000^30000^-1000_2^27000_5^3^4_0,9,3,0^0,10,3,1_1^2^3^4";
    EXPECT_EQ(hand.GetStringFormat(true), old);
    EXPECT_EQ(hand.GetStringFormat(), old + "_5^6^7^8");
    hand.recordReproductionList.clear();
    EXPECT_NE(hand.GetStringFormat().find("_5^3^4__1^2"), std::string::npos);
}

TEST(HandRecord, ReadsBackWhatItWrote) {
    for (const int players : {3, 4}) {
        const ReproductionKyokuData hand = SomeHand(players);
        ReproductionKyokuData read;
        ASSERT_EQ(read.SetStringFormat(hand.GetStringFormat()), 0);
        EXPECT_EQ(read, hand);
    }
}

TEST(HandRecord, SaysWhatCannotBeRead) {
    const std::string settings = "_2^1_", three = "_2" + [] {
        std::string zeros;
        for (int i = 1; i < 37; i++) zeros += "^0";
        return zeros + "^1_";
    }();
    const std::string points = "0_1_0_0_0_0_1^2^3^4";
    const std::pair<std::string, int> cases[] = {
        {"", 1},
        {"1_2", 2},
        {points + settings + "5__1^1^1^1_1^1^1^1_9", 2},
        {"x_1_0_0_0_0_1^2^3^4" + settings + "5_", 3},
        {"0_x_0_0_0_0_1^2^3^4" + settings + "5_", 4},
        {"0_1_0_0_0__1^2^3^4" + settings + "5_", 8},
        {"0_1_0_0_0_0_1^2^3" + settings + "5_", 9},
        {points + three + "5_", 9},
        {points + "__5_", 10},
        {points + settings + "_", 11},
        {points + settings + "5_0,9,3,0^", 13},
        {points + settings + "5_0,9,3,x", 17},
        {points + settings + "5__1^1^1", 13},
        {points + settings + "5__1^1^1^1_1", 14},
        {points + settings + "5_", 0},
        {"0_1_0_0_0_0_1^2^3" + three + "5__1^1^1_1^1^1", 0},
    };
    for (const auto& [text, code] : cases) EXPECT_EQ(ReproductionKyokuData().SetStringFormat(text), code) << text;
}

TEST(HandRecord, RefusesHandsThatNobodyCanPlay) {
    EXPECT_EQ(SomeHand(3).WhyNotPlayable(), "");
    EXPECT_EQ(SomeHand(4).WhyNotPlayable(), "");
    const std::pair<const char*, std::function<void(ReproductionKyokuData&)>> cases[] = {
        {"length of the match", [](auto& hand) { hand.settingValues[0] = 0; }},
        {"rule settings", [](auto& hand) { hand.settingValues[7] = -5; }},
        {"computer levels", [](auto& hand) { hand.settingValues[18] = 3; }},
        {"round wind", [](auto& hand) { hand.ba = rules::Fan(4); }},
        {"hand number", [](auto& hand) { hand.kyoku = 5; }},
        {"seat wind", [](auto& hand) { hand.startUserBa = -1; }},
        {"extra rounds", [](auto& hand) { hand.extraLastBa = 3; }},  // a half game would go on after the north round
        {"honba", [](auto& hand) { hand.honba = -1; }},
        {"deposits", [](auto& hand) { hand.kyotakuPoint = 2'000'000'000; }},
        {"points", [](auto& hand) { hand.playerPoint[2] = -2'000'000'000; }},
        {"wall", [](auto& hand) { hand.startYamaHaiOriginalIDList[0] = 1; }},
        {"wall", [](auto& hand) { hand.startYamaHaiOriginalIDList.pop_back(); }},
        {"seat of an action", [](auto& hand) { hand.recordReproductionList[0].playerIndex = 4; }},
        {"kind of an action", [](auto& hand) { hand.recordReproductionList[0].actionType = NakiType(11); }},
        {"step of an action", [](auto& hand) { hand.recordReproductionList[0].paifuIndex = 2'000'000'000; }},
        {"tiles of an action", [](auto& hand) { hand.recordReproductionList[0].haiOriginalIDList[0] = 136; }},
    };
    for (const auto& [why, spoil] : cases) {
        ReproductionKyokuData hand = SomeHand();
        spoil(hand);
        EXPECT_EQ(hand.WhyNotPlayable(), why);
    }
}

TEST(HandRecord, SurvivesHostileTexts) {
    const std::vector<std::string> parts = {"_", "^", ",", "#", "2147483647", "-2147483648", "99999999999", "1"};
    Mutations(SomeHand().GetStringFormat(), parts).Each([](const std::string& text) {
        ReproductionKyokuData hand, again;
        if (hand.SetStringFormat(text) != 0 || hand.userIcon.empty() || hand.userDegree.empty()) return;
        ASSERT_EQ(again.SetStringFormat(hand.GetStringFormat()), 0) << text;
        ASSERT_EQ(again, hand) << text;
    });
}
