#include "rules/hai_utility.h"

#include <gtest/gtest.h>

#include "rules/hands.h"

using namespace rules;

TEST(Hai, PhysicalTilesAreNumberedAsInRecords) {
    struct Case {
        bool sanma;
        int originalID;
        HaiName name;
        bool isAka;
    };
    for (const Case& c : {Case{false, 0, HaiName::M1, false},
                          {false, 26, HaiName::S9, false},
                          {false, 27, HaiName::Ton, false},
                          {false, 33, HaiName::Chun, false},
                          {false, 12, HaiName::M5, false},
                          {false, 114, HaiName::M5, true},
                          {false, 115, HaiName::P5, true},
                          {false, 116, HaiName::S5, true},
                          {true, 17, HaiName::M9, false},
                          {true, 90, HaiName::P5, true},
                          {true, 91, HaiName::S5, true},
                          {true, 107, HaiName::Chun, false}}) {
        const HaiData tile = MakeHaiSet(c.sanma, true).at(std::size_t(c.originalID));
        EXPECT_EQ(tile.originalID, c.originalID);
        EXPECT_STREQ(ToString(tile.haiName), ToString(c.name));
        EXPECT_EQ(tile.isAka, c.isAka) << c.originalID;
    }
    EXPECT_EQ(MakeHaiSet(true, true).size(), 108u);
    EXPECT_FALSE(MakeHaiSet(false, false)[114].isAka);
}

// Later searches take the first tiles of a kind: which of two equal tiles comes first is seen in melds and waits.
TEST(Hai, OrderAmongEqualTilesIsFixed) {
    TileSet tiles;
    const HaiList abc = tiles.Take("331p");
    EXPECT_EQ(Sort(abc), (HaiList{abc[2], abc[1], abc[0]}));
    EXPECT_EQ(Text(Sort(tiles.Take("054p"))), "450p");

    const HaiList sevens = tiles.Take("7777s");
    const auto [a, b, c, d] = std::array{sevens[0], sevens[1], sevens[2], sevens[3]};
    EXPECT_EQ(FindDoshuHaiList(sevens, 2), (std::vector<HaiList>{{a, d}, {b, c}}));
    EXPECT_EQ(FindDoshuHaiList(sevens, 3), (std::vector<HaiList>{{a, d, c}}));
    EXPECT_EQ(FindDoshuHaiListAll(sevens, 2), (std::vector<HaiList>{{a, b}, {a, c}, {a, d}, {b, c}, {b, d}, {c, d}}));
}

TEST(Hai, RemovesThatVeryTile) {
    TileSet tiles;
    const HaiList hand = tiles.Take("3334p");
    HaiData copy = *hand[1];
    EXPECT_EQ(RemoveHai(hand, &copy), (HaiList{hand[0], hand[2], hand[3]}));
    EXPECT_EQ(RemoveHai(hand, tiles.One("3p")), hand);
}

TEST(Hai, UpperCutRoundsTowardsTheTop) {
    EXPECT_EQ(UpperCut(2910, 100), 3000);
    EXPECT_EQ(UpperCut(3000, 100), 3000);
    EXPECT_EQ(UpperCut(-150, 100), -100);
}

TEST(Mentsu, SearchesFindTheMeldsOfAHand) {
    struct Case {
        const char* hand;
        const char* found;
        MentsuList (*search)(HaiSpan);
    };
    const auto triplets = [](HaiSpan h) { return Kotsu::Find(h); };
    const auto allTriplets = [](HaiSpan h) { return Kotsu::Find(h, true); };
    const auto allPairs = [](HaiSpan h) { return Toitsu::Find(h, true); };
    for (const Case& c : std::initializer_list<Case>{
             {"89m1p", "", Shuntsu::FindFull},
             {"2344p", "234p 234p", Shuntsu::FindFull},
             {"123z789m123p", "789m 123p", Shuntsu::FindFull},
             {"9999m", "999m", triplets},
             {"9999m", "999m 999m 999m 999m", allTriplets},
             {"1111z", "11z 11z 11z 11z 11z 11z", allPairs},
             {"1111z22z", "1111z", Kantsu::Find},
             {"1123m89m1p", "123m 123m", Shuntsu::FindAll},
             {"1123m9m1p", "12m 12m 23m", Tatsu::Find},
             {"1224m9m1p", "12m 12m 24m 24m", Tatsu::FindAll},
         }) {
        TileSet tiles;
        EXPECT_EQ(Text(c.search(tiles.Take(c.hand))), c.found) << c.hand;
    }
}

TEST(Mentsu, KnowsItsNameTileAndItsMaking) {
    TileSet tiles;
    const HaiList t = tiles.Take("035p");
    const Mentsu run = Shuntsu::Make(tiles.One("4p"), t[0], t[1], true);
    EXPECT_EQ(Text(run), "340p");
    EXPECT_EQ(run.identifierHai->number, 4);
    EXPECT_EQ(run.nakiType, NakiType::Chi);

    const HaiList w = tiles.Take("2222z");
    EXPECT_TRUE(Kantsu::Make(w[0], w[1], w[2], w[3], NakiType::KaKan).isOpen);
    EXPECT_FALSE(Kantsu::Make(w[0], w[1], w[2], w[3], NakiType::AnKan).isOpen);
}

TEST(Mentsu, SearchesAroundATargetKeepWhatHoldsItsKind) {
    TileSet tiles;
    const HaiList hand = tiles.Take("123m55p46s111z");
    EXPECT_EQ(Text(Shuntsu::FindAll(hand, tiles.One("5s"))), "456s");
    EXPECT_EQ(Text(Kotsu::Find(hand, tiles.One("5p"))), "555p");
    EXPECT_EQ(Text(Toitsu::Find(hand, tiles.One("1m"))), "");
    EXPECT_EQ(Perm(std::vector{1, 2, 3}, 2),
              (std::vector<std::vector<int>>{{1, 2}, {1, 3}, {2, 1}, {2, 3}, {3, 1}, {3, 2}}));
}
