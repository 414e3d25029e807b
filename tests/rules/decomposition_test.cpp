#include "rules/decomposition.h"

#include <gtest/gtest.h>

#include "rules/hands.h"
#include "rules/random_hands.h"
#include "rules/shanten.h"

using namespace rules;

static std::string Text(const MentsuCombination& c) {
    return Text(c.mentsuList) + "{" + Text(c.mentsuKouhoList) + "}" + Text(c.amari);
}

static std::vector<std::string> Texts(const char* hand, CombSearchType type) {
    TileSet tiles;
    std::vector<std::string> texts;
    for (const MentsuCombination& c : GetAllMentsuPaturn(tiles.Take(hand), {}, type)) texts.push_back(Text(c));
    return texts;
}

// Whoever compares splits takes the first or the last of equals.
TEST(Decomposition, OrderOfSplits) {
    using Splits = std::vector<std::string>;
    EXPECT_EQ(Texts("1123m", CombSearchType::Full), (Splits{"{11m 23m}", "{11m}23m", "123m{}1m", "{11m 23m}",
                                                            "{11m}23m", "{12m 13m}", "{12m}13m", "{23m}11m"}));
    EXPECT_EQ(Texts("3456p", CombSearchType::Light), (Splits{"345p{}6p", "{34p 56p}"}));
    EXPECT_EQ(Texts("111m", CombSearchType::Light), (Splits{"111m{}", "{11m}1m"}));
    EXPECT_EQ(Texts("3456p", CombSearchType::Careless), (Splits{"345p{}6p", "345p{}6p", "456p{}3p", "456p{}3p"}));
    EXPECT_EQ(Texts("1122m", CombSearchType::Careless).size(), 12u);
    EXPECT_TRUE(Texts("147m147p147s1234z", CombSearchType::Full).empty());
}

TEST(Decomposition, TilesWithoutNeighboursNeedNoSearch) {
    TileSet tiles;
    const Koritsu k = KoritsuMentsuSearch(tiles.Take("123m789s11z13456p79m"));
    EXPECT_EQ(Text(k), "123m 789s{79m 11z}");
    EXPECT_EQ(Text(k.rest), "13456p");
}

// The short way to the good splits leaves out bad ones and nothing else: same splits, same tiles, same order.
TEST(Decomposition, LimitedSearchIsTheFullSearchWithoutTheRest) {
    RandomHands hands(11);
    for (int i = 0, times = Times(3'000, 100'000); i < times; i++) {
        const auto [hai, furo] = hands.Next(13 + hands.Roll(2));
        if (GetBestShanten(hai, furo) > 1) continue;
        for (const CombSearchType type : {CombSearchType::Full, CombSearchType::Light}) {
            const MentsuCombinationList all = GetAllMentsuPaturn(hai, furo, type);
            for (const int limit : {-1, 0, 1}) {
                std::vector<HaiList> expected, found;
                for (const MentsuCombination& c : all)
                    if (c.GetShanten() <= limit) expected.push_back(c.GetAllHai());
                for (const MentsuCombination& c : GetAllMentsuPaturn(hai, furo, type, limit))
                    found.push_back(c.GetAllHai());
                ASSERT_EQ(found, expected) << Text(hai) << " up to " << limit;
            }
        }
    }
}

TEST(Decomposition, ReadingsOfAFinishedHand) {
    struct Case {
        const char* hand;  // the last tile wins
        std::vector<std::string> readings;
    };
    for (const Case& c : std::initializer_list<Case>{
             {"19m19p19s12345677z", {"77z"}},
             {"112233m445566p77s", {"11m 22m 33m 44p 55p 66p 77s", "123m 123m 456p 456p 77s"}},
             {"111222333m456p99s", {"456p 111m 222m 333m 99s", "456p 123m 123m 123m 99s"}},
             // The pair is found as head first and as leftover later, each time with other tiles.
             {"34m123p789s111z222m", {"123p 789s 234m 111z 22m", "123p 789s 234m 111z 22m"}},
             {"123m456p789s1122z", {}},
         }) {
        TileSet tiles;
        HaiList hand = tiles.Take(c.hand);
        HaiData* last = hand.back();
        hand.pop_back();
        std::vector<std::string> readings;
        for (const MentsuComp& comp : GetAllMentsuComp(hand, {}, last, CombSearchType::Full)) {
            EXPECT_EQ(comp.Last(), last);
            readings.push_back(Text(comp.AllMentsu()));
        }
        EXPECT_EQ(readings, c.readings) << c.hand;
    }
}
