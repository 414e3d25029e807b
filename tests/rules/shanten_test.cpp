#include "rules/shanten.h"

#include <gtest/gtest.h>

#include "rules/hands.h"
#include "rules/random_hands.h"

using namespace rules;

TEST(Shanten, OfKnownHands) {
    struct Case {
        const char* hand;
        int regular, all;
    };
    for (const Case& c : std::initializer_list<Case>{
             {"123m456p789s11222z", -1, -1},
             {"123m456p789s1122z", 0, 0},
             {"123m456p789s1z222z", 0, 0},
             {"147m147p147s1234z", 13, 6},  // nothing forms a group: the special forms alone count
             {"1188m2277p3366s5z", 3, 0},   // seven pairs
             {"19m19p19s1234567z", 13, 0},  // thirteen orphans
             {"19m19p19s12345677z", 7, -1},
             {"5555m123p456p789p", 1, 1},  // would wait on a fifth 5m
             {"1111z123p456p789p", 1, 1},
             {"5555m123p456p789p9s", 0, 0},  // discards a 5m and waits on 9s
             {"5555m1111z123p456p", 1, 1},
             {"13579m13579p135s", 4, 4},
         }) {
        TileSet tiles;
        const HaiList hand = tiles.Take(c.hand);
        EXPECT_EQ(GetBestShanten(hand, {}), c.regular) << c.hand;
        EXPECT_EQ(GetBestShantenAll(hand, {}), c.all) << c.hand;
    }
    TileSet tiles;
    const MentsuList pon{tiles.Call("555m")};
    EXPECT_EQ(GetBestShanten(tiles.Take("123p456p789p5m"), pon), 1) << "waits on its own called triplet";
}

// The count must be what the search would find, odd cases included.
TEST(Shanten, CountEqualsTheSearch) {
    for (const bool sanma : {false, true}) {
        RandomHands hands(sanma ? 7 : 3, sanma);
        const int times = Times(10'000, 500'000);
        for (int i = 0; i < times; i++) {
            const auto [hai, furo] = hands.Next(13 + hands.Roll(2));
            int searched = 13;
            ForEachMentsuPattern(hai, furo, CombSearchType::Full, 13, [&](const MentsuCombination& c) {
                searched = std::min(searched, c.GetShanten());
                return searched > -1;
            });
            ASSERT_EQ(GetBestShanten(hai, furo), searched) << Text(hai) << " and " << furo.size() << " calls";
        }
    }
}
