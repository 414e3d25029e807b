#include "replays/hand_list.h"

#include <gtest/gtest.h>

#include "engine/version.h"
#include "rules/names.h"
#include "table/record/hand_text.h"

namespace replays {
namespace {

using namespace std::chrono_literals;
using table::ReproductionKyokuData;

constexpr const char* Noon = "2024/03/05 12:00:00";

// Hands differ by their deposits.
wire::PaifuPicUpDto Picked(int id) {
    ReproductionKyokuData hand = SomeHand();
    hand.ba = rules::Fan::Nan;
    hand.kyotakuPoint = id;
    return {id, "3.0.0", "満貫 ", 5, hand.GetStringFormat(true), "1", "名人", Noon};
}

std::vector<int> Ids(const HandList& list) {
    std::vector<int> ids;
    for (const PaifuTvNode& row : list.rows) ids.push_back(row.id);
    return ids;
}

TEST(HandList, LeavesOutWhatCannotBeWatchedAndKeepsTheRest) {
    using Entry = wire::PaifuPicUpDto;
    const struct {
        const char* what;
        void (*change)(Entry&);
        bool listed, warns = false;
    } cases[] = {
        {"an older version", [](Entry& e) { e.ver = "2.1.9"; }, true},
        {"one too old", [](Entry& e) { e.ver = "2.1.8"; }, false},
        {"the game's own", [](Entry& e) { e.ver = engine::programVersion; }, true},
        {"a newer one", [](Entry& e) { e.ver = std::string(engine::programVersion) + ".1"; }, false, true},
        {"an unreadable one", [](Entry& e) { e.ver = "3.x"; }, false},
        {"none", [](Entry& e) { e.ver = {}; }, false},
        {"a damaged record", [](Entry& e) { e.data.resize(200); }, false},
        {"a tile that does not exist", [](Entry& e) { e.data.replace(e.data.find("^135_"), 4, "^136"); }, false},
        {"no date", [](Entry& e) { e.insertDatetimeString = "yesterday"; }, false},
        {"the first hand again", [](Entry& e) { e.data = Picked(1).data; }, false},
        {"stored at another time",
         [](Entry& e) {
             e.data = Picked(1).data;
             e.insertDatetimeString.back() = '1';
         },
         true},
    };
    for (const auto& one : cases) {
        wire::PaifuPicUpJson reply{.error = {}, .paifuPicUpList = {Picked(1), Picked(2), Picked(3)}};
        one.change(reply.paifuPicUpList[1]);
        const HandList list = ListPicked(reply, TvTabType::highPoint);
        EXPECT_EQ(Ids(list), (one.listed ? std::vector{1, 2, 3} : std::vector{1, 3})) << one.what;
        EXPECT_EQ(list.newerVersion, one.warns) << one.what;
    }
    EXPECT_TRUE(ListPicked({}, TvTabType::yaku).rows.empty());
}

TEST(HandList, ThePlaceOfAnEntryNamesItsYaku) {
    wire::PaifuPicUpJson reply;
    for (int place = 0; place < rules::YakuNameLength + 2; place++) {
        const bool given = place == 0 || (place >= 13 && place <= 16) || place == 32 || place >= rules::YakuNameLength;
        if (given)
            reply.paifuPicUpList.push_back(Picked(place));
        else
            reply.paifuPicUpList.AddMissing();
    }
    const HandList list = ListPicked(reply, TvTabType::yaku);
    ASSERT_EQ(Ids(list), (std::vector{0, 13, 15, 32}));
    EXPECT_EQ(list.rows[1].yakuInfo, "中");
    EXPECT_EQ(list.rows[2].yakuInfo + list.rows[2].yakuYomiInfo, "南ナン");
    EXPECT_EQ(list.rows[3].yakuInfo, "三連刻");
    EXPECT_EQ(list.rows[0].limit, "");
}

TEST(HandList, ALimitIsNotTakenForOneThatItsNameHolds) {
    for (const auto& [description, picture] : {std::pair{"数え役満 ", "kazoeyakuman"},
                                               {"ダブル役満 ", "daburuyakuman"},
                                               {"役満 ", "yakuman"},
                                               {"三倍満 ", "sanbaiman"},
                                               {"倍満 ", "baiman"},
                                               {" ", ""}}) {
        wire::PaifuPicUpJson reply{.error = {}, .paifuPicUpList = {Picked(1)}};
        reply.paifuPicUpList[0].description = description;
        EXPECT_EQ(ListPicked(reply, TvTabType::highPoint).rows.at(0).limit, picture);
    }
}

wire::PaifuDto Online(int id, const char* userInfo, const char* time = Noon, int players = 4) {
    ReproductionKyokuData hand = SomeHand(players);
    hand.kyoku = 2;
    hand.honba = 1;
    hand.startUserBa = 1;
    hand.playerPoint = {20000, 35000, 20000, 25000};
    hand.playerPoint.resize(std::size_t(players));
    return {id, userInfo, players == 4 ? "a$b$c$d" : "a$b$c", "", hand.GetStringFormat(), time};
}

TEST(HandList, AnOnlineHandIsToldFromTheUsersSeat) {
    const struct {
        const char *userInfo, *kyokuInfo, *pointInfo;
    } seats[] = {
        // Of the two with 20000, the third seat was the first dealer.
        {"7^0,2^0,3^0,4^0", "半荘戦東二局一本場 現状4位", "得点差<color=#57BAFFFF>15000</color>点"},
        {"7^1,7^0,3^0,4^0", "半荘戦東二局一本場 現状1位", "<color=#FF7817FF>10000</color>点リードの局面"},
        {"1^0,77^0,7^0,4^0", "半荘戦東二局一本場 現状3位", "得点差<color=#57BAFFFF>15000</color>点"},
        {"1^0,2^0,7^0^0,7^0", "半荘戦東二局一本場 現状2位", "得点差<color=#57BAFFFF>10000</color>点"},
    };
    for (int seat = 0; seat < 4; seat++) {
        const HandList list = ListOnline({.error = {}, .userId = 7, .paifuDto = {Online(1, seats[seat].userInfo)}});
        ASSERT_EQ(list.rows.size(), 1u);
        EXPECT_EQ(list.rows[0].userIndex, seat);
        EXPECT_EQ(list.rows[0].kyokuInfo, seats[seat].kyokuInfo);
        EXPECT_EQ(list.rows[0].pointInfo, seats[seat].pointInfo);
    }
}

TEST(HandList, OnlineHandsComeNewestFirstAndOnlyWithTheUserInThem) {
    wire::PaifuJson reply{.error = {},
                          .userId = 7,
                          .paifuDto = {Online(1, "7^0", "2024/03/05 9:00:00"), Online(2, ""), Online(3, "1^0,2^0"),
                                       Online(4, ",,,,7^0"), Online(5, "7^0"), Online(6, "7^0", "")},
                          .paifuDtoHan = {},
                          .paifuDtoSan = {Online(7, "7^0", Noon, 3), Online(8, ",,,7^0", Noon, 3)}};
    reply.paifuDto[4].name = "a$b$c$d$e";
    EXPECT_EQ(Ids(ListOnline(reply)), (std::vector{7, 1}));
}

TEST(HandList, TellsAgeInItsLargestUnit) {
    const data::DateTime then = *data::ReadDateTime(Noon);
    for (const auto& [since, text] :
         {std::pair{-5s, "0秒前"}, {59s, "59秒前"}, {60s, "1分前"}, {86399s, "23時間前"}, {172800s, "2日前"}})
        EXPECT_EQ(TimeSet(then, then + since), text);
}

}  // namespace
}  // namespace replays
