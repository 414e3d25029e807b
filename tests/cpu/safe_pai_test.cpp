#include "cpu/safe_pai.h"

#include "cpu/written_table.h"
#include "rules/hai_utility.h"

namespace cpu {
namespace {

std::string Names(const std::vector<int>& ids) {
    std::string text;
    for (const int id : ids) text += (text.empty() ? "" : " ") + Name(id);
    return text;
}

std::vector<int> Ids(const rules::HaiList& hai) {
    std::vector<int> ids;
    for (const rules::HaiData* h : hai) ids.push_back(h->id);
    return ids;
}

TEST(SafePai, WhatEverybodyDiscardedAndWhatJustPassed) {
    WrittenTable table;
    EXPECT_EQ(Names(SafePaiSearch(table.match, table.seats[0])), "");
    table.Discard(table.seats[1], "1m9p5s");
    table.Discard(table.seats[2], "9p1m");
    table.Discard(table.seats[3], "1m7z");
    EXPECT_EQ(Names(SafePaiSearch(table.match, table.seats[0])), "1m 7z");
    table.Discard(table.seats[0], "3z");  // its own discards say nothing
    EXPECT_EQ(Names(SafePaiSearch(table.match, table.seats[0])), "1m 7z");
    TestSeat stranger;
    EXPECT_EQ(Names(SafePaiSearch(table.match, stranger)), "");
}

TEST(SafePai, Suji) {
    const struct {
        const char *discards, *suji, *uraSuji;
    } cases[] = {
        {"17m", "4m:2", "2m:0.5 3m:0.75 5m:1.25 6m:1.5 8m:0.75 9m:0.75"},
        {"4p", "1p:2 7p:2", "2p:1 3p:1 5p:1.5 6p:1 8p:0.5"},
        {"5s", "2s:2 8s:2", "1s:0.5 3s:1 4s:1.5 6s:1.5 7s:1 9s:0.5"},
        {"2s", "5s:1", "1s:1 3s:0.5 4s:1 6s:0.5"},
        {"77z9p", "6p:1", "5p:0.833333 8p:0.833333"},
    };
    for (const auto& c : cases) {
        WrittenTable table;
        const std::vector<int> discards = Ids(table.Take(c.discards));
        EXPECT_EQ(Values(GetSujiCount(table.match, discards)), c.suji) << c.discards;
        EXPECT_EQ(Values(GetUraSujiAndMatageiSujiCount(table.match, discards)), c.uraSuji) << c.discards;
    }
}

TEST(SafePai, BehindAWall) {
    const char* const behind[] = {"",          "1m:1",      "1m:1 2m:1", "2m:1 3m:1", "3m:1 7m:1",
                                  "7m:1 8m:1", "8m:1 9m:1", "9m:1",      ""};
    WrittenTable table;
    IDCount unseen;
    unseen.fill(1);
    for (std::size_t id = 0; id < 9; id++) {
        IDCount wall = unseen;
        wall[id] = 0;
        EXPECT_EQ(Values(GetKabeCount(table.match, wall)), behind[id]) << id + 1;
    }
    unseen[30] = 0;
    EXPECT_EQ(Values(GetKabeCount(table.match, unseen)), "");
}

TEST(SafePai, HonoursThatCallsPointTo) {
    const struct {
        std::vector<const char*> calls;
        const char *discards, *warned;
    } cases[] = {
        {{"111z"}, "", ""},
        {{"111z", "222z"}, "", ""},
        {{"111z", "222z", "333z"}, "", "4z 4z 5z 6z 7z"},
        {{"555z", "666z", "123m"}, "", "7z"},
        {{}, "2345678m", ""},
        {{}, "2345678m5p", "1m 9m 1p 9p 1s 9s 1z 2z 3z 4z 5z 6z 7z"},
        {{}, "2345678m5p19m", "1p 9p 1s 9s 1z 2z 3z 4z 5z 6z 7z"},
        {{}, "2345678m5p19m1z", ""},
        {{}, "2345678m1p", ""},
    };
    for (const auto& c : cases) {
        WrittenTable table;
        rules::Seat& seat = table.seats[1];
        for (const char* call : c.calls) table.Call(seat, call);
        table.Discard(seat, c.discards);
        EXPECT_EQ(Names(GetNakiYakuWarn(seat.furo, seat.daHaiAllList)), c.warned) << c.discards;
    }
}

TEST(SafePai, DangerAddsUpWhatTheTableTells) {
    WrittenTable table;
    rules::Seat &self = table.seats[0], &reached = table.seats[1], &other = table.seats[2];
    self.teHai = table.Take("33p45z");
    table.Dora("3p");
    table.Discard(reached, "1s");
    table.match.playLog.push_back({rules::PlayLogType::Reach, nullptr, &reached});
    reached.reach = true;
    table.Discard(reached, "9s");
    table.Discard(other, "1s");
    table.Discard(other, "6666m55z");
    table.Discard(self, "4z44z");
    const IDCount unseen = rules::CreateIDCount(table.At(0).unOpenHaiList);

    const IDValue danger = DefiniteDahaiSearch(table.match, self, unseen);
    EXPECT_EQ(danger[20], -3 - 3.0f);               // passed before the riichi and after it
    EXPECT_EQ(danger[40], -3 - 3 - 1 - 100000.0f);  // just now, too; hardly anybody can wait for it
    EXPECT_EQ(danger[7], -1.0f);                    // behind a wall
    EXPECT_EQ(danger[23], -1.0f);                   // suji
    EXPECT_EQ(danger[24], 0.5f + 0.75f);            // ura-suji of both, the later one weighs more
    EXPECT_EQ(danger[12], 2.0f);                    // two dora in the hand
    EXPECT_EQ(danger[36], -3 * 3 - 3.0f);           // passed three times; nobody can wait for it
}

}  // namespace
}  // namespace cpu
