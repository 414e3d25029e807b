#include <cmath>

#include "cpu/dahai_think.h"
#include "cpu/point_careless.h"
#include "cpu/shanten_down.h"
#include "cpu/written_table.h"
#include "rules/decomposition.h"

namespace cpu {
namespace {

using table::HoraTargetMode;

TEST(ShantenDown, KindsThatCanHelp) {
    const struct {
        const char *hand, *regular, *pairs, *orphans;
    } cases[] = {
        {"19m", "1m:1 2m:1 3m:1 7m:1 8m:1 9m:1", "1m:1 9m:1",
         "1m:1 9m:1 1p:1 9p:1 1s:1 9s:1 1z:1 2z:1 3z:1 4z:1 5z:1 6z:1 7z:1"},
        {"1133z", "1z:2 3z:2", "", "1m:1 9m:1 1p:1 9p:1 1s:1 9s:1 2z:1 4z:1 5z:1 6z:1 7z:1"},
        {"55p7s", "3p:2 4p:2 5p:2 6p:2 7p:2 5s:1 6s:1 7s:1 8s:1 9s:1", "7s:1",
         "1m:1 9m:1 1p:1 9p:1 1s:1 9s:1 1z:1 2z:1 3z:1 4z:1 5z:1 6z:1 7z:1"},
        {"555p8s", "3p:3 4p:3 5p:3 6p:3 7p:3 6s:1 7s:1 8s:1 9s:1", "5p:3 8s:1",
         "1m:1 9m:1 1p:1 9p:1 1s:1 9s:1 1z:1 2z:1 3z:1 4z:1 5z:1 6z:1 7z:1"},
        {"19m19p19s1234566z", "1m:1 2m:1 3m:1 7m:1 8m:1 9m:1 1p:1 2p:1 3p:1 7p:1 8p:1 9p:1 1s:1 2s:1 3s:1 7s:1 8s:1 "
                              "9s:1 1z:1 2z:1 3z:1 4z:1 5z:1 6z:2",
         "1m:1 9m:1 1p:1 9p:1 1s:1 9s:1 1z:1 2z:1 3z:1 4z:1 5z:1", "7z:1"},
    };
    for (const auto& c : cases) {
        WrittenTable table;
        const rules::HaiList hand = table.Take(c.hand);
        EXPECT_EQ(Values(GetShantenDownHaiId(hand)), c.regular) << c.hand;
        EXPECT_EQ(Values(GetShantenDownHaiIdChitoitsu(hand)), c.pairs) << c.hand;
        EXPECT_EQ(Values(GetShantenDownHaiIdKokushimuso(hand)), c.orphans) << c.hand;
    }
}

TEST(ShantenDown, DrawsThatImproveAWayOfSplitting) {
    WrittenTable table;
    rules::MentsuCombinationList split(1);
    const auto add = [&](auto& list, auto make, const char* text) {
        const rules::HaiList t = table.Take(text);
        list.push_back(make(t));
    };
    const auto run = [](auto& t) { return rules::Shuntsu::Make(t[0], t[1], t[2]); };
    const auto tatsu = [](auto& t) { return rules::Tatsu::Make(t[0], t[1]); };
    add(split[0].mentsuList, run, "123m");
    add(split[0].mentsuList, [](auto& t) { return rules::Kotsu::Make(t[0], t[1], t[2], true); }, "777z");
    add(split[0].mentsuKouhoList, tatsu, "13p");
    add(split[0].mentsuKouhoList, tatsu, "89p");
    add(split[0].mentsuKouhoList, tatsu, "45s");
    add(split[0].mentsuKouhoList, [](auto& t) { return rules::Toitsu::Make(t[0], t[1]); }, "99s");
    split[0].amari.push_back(table.Take("4z")[0]);
    EXPECT_EQ(Values(GetShantenDownHaiId_Sub(split)), "1m:1 2m:1 3m:1 4m:1 2p:1 7p:1 3s:1 6s:1 9s:1 4z:1");
}

TEST(ShantenDown, WhatMayGoWithoutLoss) {
    const struct {
        const char *hand, *marks;  // no marks: the ways don't tell
        int shanten;
    } cases[] = {
        {"123m456p789s1122z9p", "9p:1", 0},      // stands alone
        {"123m456p789s11z35s", "", 0},           // one pair only
        {"11223344m556677p", "", -1},            // complete
    };
    for (const auto& c : cases) {
        WrittenTable table;
        const rules::HaiList hand = table.Take(c.hand);
        const auto ways = rules::GetAllMentsuPaturn(hand, {}, rules::CombSearchType::Full);
        EXPECT_EQ(Values(GetRemoveKouhoHai(ways, hand, c.shanten).value_or(IDCount{})), c.marks) << c.hand;
    }
    WrittenTable table;
    EXPECT_EQ(TypeCount(table.Take("11223m505p")), 4);
}

TEST(FeatureValue, TilesOfOneSuitMiddleTilesDoraAndWinds) {
    WrittenTable table;
    table.Dora("3m");
    const rules::HaiList hand = table.Take("123m340p11z7z");
    const auto ways = rules::GetAllMentsuPaturn(hand, {}, rules::CombSearchType::Full);
    // Largest suit twice, three honours, five middle tiles; dora, a red five, and a wind pair that counts for round and seat.
    EXPECT_EQ(GetFeatureValue(table.match, rules::Fan::Ton, ways), 2 * 3 + 3 + 5 + 2 + 2 + 2 * 4);
    EXPECT_EQ(GetFeatureValue(table.match, rules::Fan::Ton, ways, -1), 0);
    EXPECT_EQ(GetFeatureValue(table.match, rules::Fan::Ton, {}), 0);
}

TEST(PointCareless, ChancesOfCopies) {
    IDCount hand{}, unseen{};
    hand[0] = 1, unseen[0] = 2;
    EXPECT_EQ(GetMatchAbleValue(0, hand, unseen, 50), 1.0f);
    EXPECT_EQ(GetMatchAbleValue(1, hand, unseen, 50), 0.0f);
    std::array<float, 4> copies;
    GetMatchCountValue(0, hand, unseen, 50, copies);
    EXPECT_EQ(copies, (std::array{1.0f, 2 / 50.0f, 1 / 49.0f, 0.0f}));
    GetMatchCountValue(0, hand, unseen, 1, copies);
    EXPECT_EQ(copies, (std::array{1.0f, 2.0f, 0.0f, 0.0f}));
    EXPECT_EQ(GetMatchRate(copies), 0.5f);  // each counts as 1 at most
    EXPECT_EQ(GetMatchRate({}), 0.0f);
    EXPECT_NEAR(RRRs(8, 9, 12), 1.42, 0.01);
    EXPECT_EQ(RRRs(2, 15, 14), 2);
    EXPECT_EQ(RRRs(0, 1, 1), 0);
}

// How much of a yaku's han counts when this share of it is there.
double Ramp(double share, double han) { return share >= 1 ? han : han * std::pow(1000, share - 1); }

struct Hand {
    rules::MentsuCombinationList split{1};
    IDCount counts{};

    void Run(WrittenTable& table, const char* text, bool open = false) {
        const rules::HaiList t = table.Take(text);
        split[0].mentsuList.push_back(rules::Shuntsu::Make(t[0], t[1], t[2], open));
        if (!open) Count(t);
    }
    void Kouho(WrittenTable& table, const char* text) {
        const rules::HaiList t = table.Take(text);
        const bool pair = t[0]->id == t[1]->id;
        split[0].mentsuKouhoList.push_back(pair ? rules::Toitsu::Make(t[0], t[1]) : rules::Tatsu::Make(t[0], t[1]));
        Count(t);
    }
    void Amari(WrittenTable& table, const char* text) {
        const rules::HaiList t = table.Take(text);
        for (rules::HaiData* hai : t) split[0].amari.push_back(hai);
        Count(t);
    }
    void Count(const rules::HaiList& tiles) {
        for (const rules::HaiData* hai : tiles) counts[std::size_t(hai->id)]++;
    }
};

TEST(PointCareless, CompleteHandWithNothingUnseen) {
    WrittenTable table;
    Hand hand;
    for (const char* run : {"234m", "456p", "678s", "345s"}) hand.Run(table, run);
    hand.Kouho(table, "88p");
    const PointCarelessInput input{.match = table.match, .fan = rules::Fan::Nan, .tehaiCount = hand.counts,
                                   .unOpenCount = IDCount{}, .unOpenMax = 70, .shanten = -1};
    const double pinfu = Ramp((2 + 12) * 0.0625, 1), tanyao = 1, ipeiko = Ramp(3 / 6.0, 1);
    const double threeColours = Ramp(7 / 9.0, 2), straight = Ramp(4 / 9.0, 2), oneSuit = Ramp(6 / 14.0, 6);
    const auto result = GetPointCareless(input, hand.split);
    EXPECT_NEAR(result.hanPoint, oneSuit + tanyao + pinfu + ipeiko + threeColours + straight, 1e-5);
    EXPECT_EQ(result.doraV, 0);
}

TEST(PointCareless, OpenHandOnItsWay) {
    WrittenTable table;
    table.Dora("8s");
    Hand hand;
    hand.Run(table, "123p", true);
    for (const char* kouho : {"11z", "78s", "13m"}) hand.Kouho(table, kouho);
    hand.Amari(table, "9m5z");
    IDCount unseen{};
    unseen[30] = 2, unseen[25] = 4, unseen[28] = 3, unseen[1] = 1, unseen[8] = 2, unseen[40] = 3;
    PointCarelessInput input{.match = table.match, .fan = rules::Fan::Nan, .tehaiCount = hand.counts,
                             .unOpenCount = unseen, .unOpenMax = 100, .shanten = 3, .isMenzen = false};

    const double winds = 2.02, dragons = 0.03, edges = 3 + 2.07 + 2.01 + 0.02;
    const double roundWind = Ramp(winds / 3, 1);
    const double mixedEdges = Ramp((winds + edges + dragons) / 14, 1), pureEdges = Ramp(edges / 14, 2);
    const double halfFlush = Ramp((winds + 3 + dragons) / 14, 2), flush = Ramp(3 / 14.0, 5);
    const double threeColours = Ramp(3.03 / 9, 1), straight = Ramp(3 / 9.0, 1);
    const double triplets = Ramp(2.02 / 14, 2) + Ramp((1.02 + 1 / 99.0 + 0.03 + 2 / 99.0 + 1 / 98.0) / 9, 2) +
                            Ramp(0.06 / 9, 2) + Ramp((1.03 + 2 / 99.0) / 9, 2);
    const double dora = 0.07;  // the share of the tiles that complete its run
    const auto result = GetPointCareless(input, hand.split);
    EXPECT_NEAR(result.hanPoint,
                std::max(halfFlush, flush) + std::max(mixedEdges, pureEdges) +
                    std::max(threeColours + straight, triplets) + roundWind + dora, 1e-5);
    EXPECT_NEAR(result.doraV, dora, 1e-6);

    // Two steps further away than the hand: this way of splitting it says nothing.
    input.shanten = 1;
    EXPECT_EQ(GetPointCareless(input, hand.split).doraV, 0);
}

TEST(PointCareless, YakumanAndOtherForms) {
    const struct {
        const char* hand;
        HoraTargetMode mode;
        bool menzen;
        float han;
    } cases[] = {
        {"111m333p555s777s11z", HoraTargetMode::kokushimuso, true, 0},
        {"111m333p555s777s11z", HoraTargetMode::mentsu4, true, 1000},
        {"555666777z123m11p", HoraTargetMode::mentsu4, false, 1000},
        {"11223344556677z", HoraTargetMode::chitoitsu, true, 2},  // too far from melds to say more
        {"2233m4455p667788s", HoraTargetMode::chitoitsuAndMentsu4, true, 0},
    };
    for (const auto& c : cases) {
        WrittenTable table;
        const rules::HaiList hand = table.Take(c.hand);
        const IDCount counts = rules::CreateIDCount(hand), none{};
        const auto result = GetPointCareless({.match = table.match, .fan = rules::Fan::Nan, .tehaiCount = counts,
                                              .unOpenCount = none, .unOpenMax = 70, .shanten = -1,
                                              .targetMode = c.mode, .isMenzen = c.menzen},
                                             rules::GetAllMentsuPaturn(hand, {}, rules::CombSearchType::Light));
        EXPECT_EQ(result.hanPoint, c.han) << c.hand;
    }
}

}  // namespace
}  // namespace cpu
