/*
 * Builds small tables by hand and asks the rules whether a round is called off, whether a first
 * draw wins by a local rule, and which tile an indicator points to. Table joins a match, four
 * seats and one set of tiles. Most tests write events to its log or put tiles and melds into its
 * seats, and then call one rule. The rule answers from that state, so everything must be entered
 * before the question.
 */
#include "rules/ryukyoku.h"

#include <gtest/gtest.h>

#include "rules/dora.h"
#include "rules/hands.h"
#include "rules/hora.h"

namespace {

using namespace rules;
using enum PlayLogType;

struct Table {
    TestMatch match;
    TestSeat seats[4];
    TileSet tiles;

    // The match keeps pointers to the seats in this same object, so a Table has to stay where it
    // was built: a copy would still point at the first one's seats.
    Table() {
        for (int i = 0; i < 4; i++) {
            seats[i].fan = Fan(i);
            match.seats.push_back(&seats[i]);
        }
    }
    void Tell(int seat, PlayLogType type, HaiData* hai = nullptr) {
        match.playLog.push_back({type, hai, &seats[seat]});
    }
    // Everyone draws and discards once, from East on.
    void FirstTurn(std::string_view discards) {
        // Each tile moves on to the next seat, so "333z" leaves the last seat without a turn, and
        // more than four tiles would run past the array.
        int seat = 0;
        for (HaiData* hai : tiles.Take(discards)) {
            match.currentPlayer = &seats[seat];
            Tell(seat, Tsumo, hai);
            Tell(seat++, Dahai, hai);
        }
    }
};

TEST(Ryukyoku, FourWinds) {
    const auto ends = [](std::string_view discards, bool call) {
        Table table;
        // The call is logged ahead of all discards; its presence in the log is enough to rule the
        // draw out.
        if (call) table.Tell(2, Pon);
        table.FirstTurn(discards);
        return SuFuRenda(table.match);
    };
    EXPECT_TRUE(ends("3333z", false));
    EXPECT_FALSE(ends("333z", false));
    EXPECT_FALSE(ends("3323z", false));
    EXPECT_FALSE(ends("7777z", false));
    EXPECT_FALSE(ends("3333z", true));
}

TEST(Ryukyoku, NineTerminals) {
    const auto offered = [](std::string_view hand, std::string_view drawn, bool call) {
        Table table;
        // Only East has played, so the draw logged for South below is still South's first.
        table.FirstTurn("5m");
        if (call) table.Tell(0, Chi);
        Seat& south = table.seats[1];
        south.teHai = table.tiles.Take(hand);
        south.tsumo = table.tiles.One(drawn);
        table.Tell(1, Tsumo, south.tsumo);
        return KyushuKyuhai(table.match, south);
    };
    // 1m 9m 1p 9p 1s 1z 2z 5z are eight kinds, and the drawn 7z is the ninth.
    EXPECT_TRUE(offered("19m19p1s125z23456m", "7z", false));
    EXPECT_FALSE(offered("19m19p1s125z23456m", "1m", false));  // a kind counts once
    EXPECT_FALSE(offered("19m19p1s125z23456m", "7z", true));
}

TEST(Ryukyoku, FourKans) {
    Table table;
    for (const char* kan : {"1111m", "2222m", "3333m"}) table.seats[0].furo.push_back(table.tiles.Call(kan));
    table.seats[0].furo.push_back(table.tiles.Call("4444m", NakiType::AnKan));
    EXPECT_FALSE(SukanNagare(table.match));  // one seat may still complete four kans
    table.seats[0].furo.pop_back();
    // Four melds in two hands now, but only three are kans, so the triplet must not count. The
    // concealed kan that follows is the fourth.
    table.seats[2].furo.push_back(table.tiles.Call("777z"));
    EXPECT_FALSE(SukanNagare(table.match));
    table.seats[2].furo.push_back(table.tiles.Call("5555m", NakiType::AnKan));
    EXPECT_TRUE(SukanNagare(table.match));
}

TEST(ShisanPuto, WinsOnTheFirstDrawOnly) {
    const auto points = [](std::string_view hand, std::string_view drawn, int earlierDraws) {
        Table table;
        table.match.settingValues[SettingType::Local_ShisanPuto] = ON;
        Seat& dealer = table.seats[0];
        dealer.teHai = table.tiles.Take(hand);
        dealer.tsumo = table.tiles.One(drawn);
        // The loop includes its upper bound: 0 logs the present draw alone, 1 logs another before
        // it.
        for (int i = 0; i <= earlierDraws; i++) table.Tell(0, Tsumo, dealer.tsumo);
        const auto result = ShisanPuto(table.match, dealer);
        return result ? result->point : 0;
    };
    EXPECT_EQ(points("147m258p369s1234z", "4z", 0), 48000);
    EXPECT_EQ(points("147m258p369s1234z", "5z", 0), 0);  // no pair
    // The pair may also be in the hand already: here 33z is held and the drawn 4z stays single.
    EXPECT_EQ(points("147m258p369s1233z", "4z", 0), 48000);
    EXPECT_EQ(points("147m258p369s1233z", "1m", 0), 0);  // two pairs
    EXPECT_EQ(points("146m258p369s1234z", "4z", 0), 0);  // 4m and 6m touch
    EXPECT_EQ(points("147m258p369s1234z", "4z", 1), 0);
}

TEST(Dora, FollowsItsIndicator) {
    for (const bool sanma : {false, true}) {
        Table table;
        // With three players the indicator 1m points to 9m instead of 2m; the other eight results
        // are the same. In both games 9 leads back to 1, 4z to 1z and 7z to 5z.
        table.match.settingValues[SettingType::Sanma] = sanma;
        table.match.models = ModelTiles(sanma);
        std::string dora;
        for (const HaiData* indicator : table.tiles.Take("19m19p5s1467z"))
            dora += Text(HaiList{DoraToDoraHyouji(table.match, *indicator)});
        EXPECT_EQ(dora, sanma ? "9m1m2p1p6s2z1z7z5z" : "2m1m2p1p6s2z1z7z5z");
    }
}

}  // namespace
