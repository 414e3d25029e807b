#include <gtest/gtest.h>

#include <tuple>

#include "app/program.h"
#include "app/resume_offer.h"

namespace app {
namespace {

// The hand has come down to so few tiles.
bool IsDownTo(Program& program, int tiles) {
    const table::MahjongManager* hand = program.Hand();
    return hand && !hand->KyokuEnd() && !hand->User().GetAllTeHai().empty() && program.current.state.turn <= tiles;
}

bool InTheMiddle(Program& program) {
    return IsDownTo(program, 45) && program.current.state.currentPlayer == &program.Hand()->User();
}
bool WhileTheResultShows(Program& program) {
    return program.Hand() && program.Hand()->KyokuEnd() && program.Shows("next");
}
bool BetweenHands(Program& program) {
    return program.Hand() && program.current.state.kyokuBattleCount == 1 && !program.Hand()->KyokuEnd();
}

struct Moment {
    const char* name;
    bool (*reached)(Program&);
    bool sameHand;  // else the next one begins
};

class Interrupted : public testing::TestWithParam<Moment> {};

// Who sits where with which tiles.
std::vector<std::tuple<int, rules::Fan, std::vector<int>>> Seats(Program& program) {
    std::vector<std::tuple<int, rules::Fan, std::vector<int>>> seats;
    for (const table::PlayerBase* player : program.Hand()->AllPlayer()) {
        std::vector<int> tiles;
        for (const rules::HaiData* hai : player->GetAllTeHai()) tiles.push_back(hai->originalID);
        std::ranges::sort(tiles);
        seats.emplace_back(player->position, player->fan, tiles);
    }
    return seats;
}

TEST_P(Interrupted, GoesOnAfterTheNextStart) {
    const TestFolder folder;
    const auto left = [&] {
        Program program(folder);
        EXPECT_FALSE(program.Shows("resume"));
        program.finger.Press("play");
        EXPECT_TRUE(program.Until([&] { return GetParam().reached(program); }));
        const table::MatchState& match = program.current.state;
        return std::tuple(match.playerPoint, match.kyokuBattleCount, match.turn, Seats(program));
    }();
    const auto& [points, hands, turn, seats] = left;
    {
        Program program(folder);
        EXPECT_TRUE(program.finger.Press("resume"));
        // Closed again before the hand has caught up.
        EXPECT_TRUE(program.Until([&] { return program.Hand(); }));
        EXPECT_TRUE(program.current.state.IsReplaying());
    }
    Program program(folder);
    const table::MatchState& match = program.current.state;
    EXPECT_TRUE(program.finger.Press("resume"));
    ASSERT_TRUE(program.Until([&] { return program.Hand() && !match.IsReplaying(); }));
    EXPECT_EQ(match.playerPoint, points);
    EXPECT_EQ(match.kyokuBattleCount, hands);
    if (GetParam().sameHand) {
        EXPECT_EQ(match.turn, turn);
        EXPECT_EQ(Seats(program), seats);
    }
    EXPECT_NE(program.store.saveData.restartHalfwayData.Get(), "");
    EXPECT_TRUE(program.Until([&] { return program.Shows("ways"); }));
}

INSTANTIATE_TEST_SUITE_P(Moments, Interrupted,
                         testing::Values(Moment{"InTheMiddle", InTheMiddle, true},
                                         Moment{"WhileTheResultShows", WhileTheResultShows, false},
                                         Moment{"BetweenHands", BetweenHands, false}),
                         [](const auto& info) { return info.param.name; });

// Looking elsewhere while the hand catches up.
TEST(InterruptedMatch, IsKeptWhenTheGameClosesInTheBackground) {
    const TestFolder folder;
    {
        Program program(folder);
        program.finger.Press("play");
        program.Until([&] { return IsDownTo(program, 45); });
    }
    {
        Program program(folder);
        ASSERT_TRUE(program.finger.Press("resume"));
        program.Until([&] { return program.Hand(); });
        program.stage.inBackground = true;
        ASSERT_TRUE(program.Until([&] { return !program.current.state.IsReplaying(); }));
    }
    Program program(folder);
    EXPECT_NE(InterruptedMatch(program.store), "");
}

// Another match takes the place of the interrupted one only after a warning.
TEST(InterruptedMatch, IsGivenUpForANewOne) {
    const TestFolder folder;
    {
        Program program(folder);
        program.store.Statistics().SetKey(0, data::RecordType::nowRensho, 3);
        program.finger.Press("play");
        program.Until([&] { return IsDownTo(program, 45); });
    }
    Program program(folder);
    EXPECT_EQ(InterruptedMatch(program.store), "通常対局 東風戦 東一局 現状三位");
    ASSERT_TRUE(program.finger.Press("play"));
    program.stage.Step();
    ASSERT_TRUE(program.finger.Press("キャンセル"));
    for (int i = 0; i < 60; i++) program.stage.Step();
    EXPECT_EQ(program.store.Statistics().GetKey(data::RecordType::nowRensho), 3);
    program.finger.Press("play");
    program.stage.Step();
    ASSERT_TRUE(program.finger.Press("対局する"));
    ASSERT_TRUE(program.Until([&] { return program.Hand(); }));
    EXPECT_EQ(program.store.Statistics().GetKey(data::RecordType::nowRensho), 0);
    EXPECT_FALSE(program.current.state.restartHalfwayMode);
}

TEST(InterruptedMatch, ThatCannotBeReadIsDropped) {
    const TestFolder folder;
    Program program(folder);
    program.store.saveData.restartHalfwayData = "nonsense";
    EXPECT_EQ(InterruptedMatch(program.store), "");
    EXPECT_EQ(program.store.saveData.restartHalfwayData.Get(), "");
}

TEST(Title, EndsWhateverWasPlayed) {
    const TestFolder folder;
    Program program(folder);
    program.current.state.reproductionManageType = table::ReproductionManageType::Play;
    program.stage.Load(SceneName::Title);
    program.stage.Step();
    EXPECT_EQ(program.current.state.reproductionManageType, table::ReproductionManageType::None);
}

TEST(BackKey, LeadsBackStepByStep) {
    const TestFolder folder;
    Program program(folder);
    const auto back = [&] {
        program.stage.Press({engine::Key::Escape});
        program.Run(1);
    };
    program.finger.Press("settings");
    program.Run(1);
    program.finger.Press("DefaultHavePoint");
    program.Run(0.3);
    back();
    EXPECT_FALSE(program.Shows("dialog"));
    EXPECT_EQ(program.stage.CurrentScene(), SceneName::Setting);
    back();
    EXPECT_EQ(program.stage.CurrentScene(), SceneName::Title);
    back();
    EXPECT_TRUE(program.Shows("終了する"));
    back();
    EXPECT_FALSE(program.Shows("終了する"));
}

TEST(FirstStart, BringsAidsAndEffectsOnce) {
    const TestFolder folder;
    {
        Program program(folder);
        const data::SaveData& saved = program.store.saveData;
        EXPECT_TRUE(saved.gameEffect && saved.tapEffect && saved.selectHaiMark && saved.tsumoGiriMark &&
                    saved.shantenDisplay);
        program.store.saveData.shantenDisplay = false;
    }
    Program program(folder);
    EXPECT_FALSE(program.store.saveData.shantenDisplay);
}

}  // namespace
}  // namespace app
