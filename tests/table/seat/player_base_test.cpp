#include "table/seat/player_base.h"

#include <gtest/gtest.h>

#include "rules/hands.h"
#include "support/expected_error.h"
#include "table/flow/table_fixture.h"
#include "table/seat/person.h"

namespace table {
namespace {

using namespace rules;

// A seat is asked without a match: nobody else sits at its table.
struct EmptyTable final : Table {
    explicit EmptyTable(TestTable& around) : Table(around.match, around.services, around.view) {
        match.startUserBa = 0;
        match.turn = 50;
        match.timeInterval = 0;
    }
    bool GoLiveAfterRecord(const TableSeat&, NakiType) override { return !Replaying(); }
    const std::vector<PlayerBase*>& AllPlayer() const override { return seats; }
    const HaiList& GetYamaHaiAll() const override { return wall; }
    bool KyokuEnd() const override { return false; }

    std::vector<PlayerBase*> seats;
    HaiList wall;
};

// Calls whatever it may, and leaves the choice of the meld to the test.
struct Caller : Opponent {
    Caller(EmptyTable& table, const HaiList& hand) : Opponent(table, 1) {
        table.seats = {this};
        HaiPai(hand);
    }
    engine::Routine ThinkNakiAfter() override {
        Answer(Asked().nakiType[0]);
        co_return;
    }
    void MentsuSelection(const MentsuList& possible, NakiType, std::function<void(const Mentsu*)> later) override {
        melds = possible;
        choose = std::move(later);
    }
    std::string Said() const {
        if (!Answered()) return "nothing";
        const auto& [type, mentsu] = Declared();
        return ToString(type) + (mentsu ? " " + Text(*mentsu) : "");
    }
    MentsuList melds;
    std::function<void(const Mentsu*)> choose;
};

// Answers every question at once, and the same.
struct Server : OnlineGame {
    explicit Server(NakiType type) : told{0, type, {}, 0} {}
    void ActionReceiveWait(const TableSeat&, int, bool, std::span<const NakiType>, Received received) override {
        received(told);
    }
    const ReproductionAction told;
};

TEST(PlayerBase, AnswersOnceAndOnlyTheOpenQuestion) {
    TestTable around;
    EmptyTable table(around);
    TileSet tiles;
    Caller seat(table, tiles.Take("2356m19p"));
    seat.JudgeNakiAfter(*tiles.One("1m"), {NakiType::Chi}, 2);
    const auto [melds, chooseTooLate] = std::pair(seat.melds, seat.choose);
    seat.JudgeNakiAfter(*tiles.One("7m"), {NakiType::Chi}, 2);
    chooseTooLate(&melds[0]);
    EXPECT_EQ(seat.Said(), "nothing");
    seat.choose(&seat.melds[0]);
    EXPECT_EQ(seat.Said(), "Chi 657m");
    seat.NakiPass();
    EXPECT_EQ(seat.Said(), "Chi 657m");
}

TEST(PlayerBase, FollowsTheRecordThenTheServerThenItself) {
    Server server(NakiType::AfterNakiPass);
    const struct {
        bool recorded, online;
        const char* said;
    } cases[] = {{true, true, "Pon 555p"}, {false, true, "AfterNakiPass"}, {false, false, "nothing"}};
    for (const auto& one : cases) {
        TestTable around;
        around.services.online = &server;
        EmptyTable table(around);
        if (one.online) table.match.mode = data::MatchMode::Online;
        if (one.recorded) table.match.reproductionManageType = ReproductionManageType::Play;
        TileSet tiles;
        Caller seat(table, tiles.Take("34p55p1z"));
        ReproductionAction pon{1, NakiType::Pon, {}, 0};
        for (const HaiData* tile : seat.teHai)
            if (tile->number == 5) pon.AddHai(tile);
        table.match.reproduction.recordReproductionList = {pon};
        seat.JudgeNakiAfter(*tiles.One("5p"), {NakiType::Chi, NakiType::Pon}, 2);
        EXPECT_EQ(seat.Said(), one.said);
        EXPECT_EQ(bool(seat.choose), !one.recorded && !one.online) << "whether it was asked itself";
    }
}

// A server that is wrong about the hand neither ends it nor makes a meld that the rules forbid.
TEST(PlayerBase, WhatIsNotPossibleIsReportedAndCountsAsAPass) {
    const struct {
        NakiType offered, told;
    } cases[] = {{NakiType::Reach, NakiType::TsumoAgari}, {NakiType::Reach, NakiType::KyushuKyuhai},
                 {NakiType::Reach, NakiType::AnKan},      {NakiType::Chi, NakiType::Pon},
                 {NakiType::Pon, NakiType::Chi},          {NakiType::Pon, NakiType::DaiMinKan},
                 {NakiType::Chi, NakiType::Ron}};
    for (const auto& [offered, told] : cases) {
        SCOPED_TRACE(ToString(told));
        TestTable around;
        Server server(told);
        around.services.online = &server;
        EmptyTable table(around);
        table.match.mode = data::MatchMode::Online;
        TileSet tiles;
        Caller seat(table, tiles.Take("34555p1111z"));
        const ExpectedError report(ToString(told));
        if (offered == NakiType::Reach)
            seat.JudgeNakiBefore(*tiles.One("9s"), {offered});
        else
            seat.JudgeNakiAfter(*tiles.One("5p"), {offered}, 1);
        EXPECT_EQ(seat.Said(), offered == NakiType::Reach ? "BeforeNakiPass" : "AfterNakiPass");
        EXPECT_EQ(report.Count(), 1);
    }
}

TEST(PlayerBase, RiichiAfterACallIsAPlainDiscard) {
    Server server(NakiType::Reach);
    TestTable around;
    around.services.online = &server;
    EmptyTable table(around);
    table.match.mode = data::MatchMode::Online;
    table.match.settingValues[SettingType::Kuikae] = 1;
    Person person(around.clock);
    TileSet tiles;
    Player seat(table, 0, person);
    table.seats = {&seat};
    seat.HaiPai(tiles.Take("123456m78s5p11z"));
    const Mentsu pon = tiles.Call("555p");
    seat.Naki(pon, *pon.hai[0]);  // only the fourth five would leave the hand ready, and that may not be discarded
    ASSERT_EQ(std::ranges::count(seat.teHai, true, &HaiData::isFixed), 1);
    const ExpectedError report("");
    const HaiData* discard = nullptr;
    const auto ask = [&]() -> engine::Routine { discard = co_await seat.SelectDaHai(); };
    seat.Start(ask());
    ASSERT_TRUE(discard);
    EXPECT_FALSE(discard->isFixed);
    EXPECT_FALSE(seat.reach);
    EXPECT_EQ(report.Count(), 2) << "no tile was named, and no riichi is possible";
}

TEST(PlayerBase, AUserIsAskedOnlyWhichOfTwoMeldsThatLookDifferent) {
    const struct {
        const char *hand, *called;
        bool asked;
    } cases[] = {{"233p19s", "1p", false}, {"2335p19s", "4p", true}, {"450p19s", "3p", true}};
    for (const auto& [hand, called, asked] : cases) {
        TestTable around;
        EmptyTable table(around);
        Person person(around.clock);
        TileSet tiles;
        Player seat(table, 0, person);
        table.seats = {&seat};
        seat.HaiPai(tiles.Take(hand));
        seat.JudgeNakiAfter(*tiles.One(called), {NakiType::Chi}, 2);
        seat.Decide(NakiType::Chi);
        EXPECT_EQ(person.opened, asked) << hand;
        EXPECT_EQ(seat.Answered(), !asked) << hand;
    }
}

TEST(PlayerBase, ALessonMayLeaveTheButtonToTheLearner) {
    for (const bool left : {false, true}) {
        Lesson lesson;
        lesson.notCallNakiBeforeFinish = left;
        TestTable around;
        around.services.lesson = &lesson;
        EmptyTable table(around);
        table.match.mode = data::MatchMode::Tutorial;
        table.match.reproductionManageType = ReproductionManageType::Play;
        table.match.reproduction.recordReproductionList = {{0, NakiType::TsumoAgari, {}, 0}};
        TileSet tiles;
        Opponent learner(table, 0);
        table.seats = {&learner};
        learner.HaiPai(tiles.Take("234567m345p678s2s"));
        learner.JudgeNakiBefore(*tiles.One("2s"), {NakiType::TsumoAgari});
        EXPECT_EQ(learner.Answered(), !left);
    }
}

TEST(PlayerBase, AFailureAfterItsAnswerDiscardsNothing) {
    struct Failing : Opponent {
        Failing(EmptyTable& table, const HaiList& hand) : Opponent(table, 1) {
            table.seats = {this};
            HaiPai(hand);
        }
        void QuestionEnded() override { throw std::runtime_error("picture"); }
    };
    const ExpectedError failure("A seat could not decide");
    TestTable around;
    EmptyTable table(around);
    TileSet tiles;
    Failing seat(table, tiles.Take("2356m19p"));
    seat.JudgeNakiAfter(*tiles.One("1m"), {NakiType::Chi}, 2);
    EXPECT_TRUE(seat.Answered());
    EXPECT_EQ(seat.DecisionHai(), nullptr);
}

}  // namespace
}  // namespace table
