/*
 * Closes the program in the middle of a match and starts it again over the same folder, to see
 * what the store has kept. Each start is a Program of its own whose destructor quits the stage, so
 * inner scopes mark where one run ends and the next may open the preferences. A match is broken
 * off at three different moments, resumed, broken off once more during the catching up, and then
 * played to its end. Further tests give up a stored match, drop an unreadable one and check the
 * settings of a first start.
 */
#include <gtest/gtest.h>

#include <functional>
#include <tuple>

#include "app/finger.h"
#include "app/resume_offer.h"
#include "app/scenes.h"
#include "support/folder.h"
#include "table/view/current_match.h"
#include "ui/main_manager.h"

namespace app {
namespace {

// The whole program from its start to its end, over a store on disk.
struct Program {
    // The random seed is fixed, so a run can be repeated. Returns once the title is reached, or
    // after the frame limit of Until.
    explicit Program(const TestFolder& folder)
        : stage(engine::OpenPreferences(folder / "preferences.db").preferences, engine::Random(5)) {
        AddScenes(stage);
        current.computer = table::Eager;
        Until([this] { return stage.SceneName() == "Title"; });
    }
    // Quitting takes effect in a frame, so one more step is needed before the stage goes.
    ~Program() {
        stage.Quit();
        stage.Step();
        EXPECT_TRUE(stage.HasQuit());
    }
    // The condition is looked at before the finger acts, so play stops at the very frame that
    // meets it and a button just shown is not yet pressed. The limit of 216'000 frames is an hour
    // at 60 a second.
    bool Until(const std::function<bool()>& reached) {
        for (int frame = 0; frame < 60 * 3600; frame++) {
            if (reached()) return true;
            finger.Act();
            stage.Step();
        }
        return false;
    }
    // Null outside the game table, so callers have to check it while scenes change.
    table::MahjongManager* Hand() {
        const auto* view = stage.Scene().Get<table::GameTable>();
        return view ? view->Hand() : nullptr;
    }
    bool Shows(std::string_view name) {
        const engine::Object* found = stage.Scene().Find(name);
        return found && found->IsActive();
    }

    // Comes first because the references and the finger below are made from it.
    engine::Stage stage;
    table::CurrentMatch& current = stage.Shared<table::CurrentMatch>();
    data::Store& store = stage.Shared<ui::MainManager>().Store();
    Finger finger{stage};
};

// The hand has come down to so few tiles.
bool IsDownTo(Program& program, int tiles) {
    // The count of tiles falls during a hand. A hand not yet dealt and one already over are left
    // out, as their count says nothing about being in the middle.
    const table::MahjongManager* hand = program.Hand();
    return hand && !hand->KyokuEnd() && !hand->User().GetAllTeHai().empty() && program.current.state.turn <= tiles;
}

bool InTheMiddle(Program& program) { return program.current.state.kyokuBattleCount == 1 && IsDownTo(program, 45); }
bool WhileTheResultShows(Program& program) {
    return program.Hand() && program.Hand()->KyokuEnd() && program.Shows("next");
}
// Becomes true as soon as the count is 1 and the hand before is no longer on the table, thus right
// at the start of a hand.
bool BetweenHands(Program& program) {
    return program.Hand() && program.current.state.kyokuBattleCount == 1 && !program.Hand()->KyokuEnd();
}

struct Moment {
    const char* name;
    bool (*reached)(Program&);
    bool sameHand;  // else the next one begins
};

class Interrupted : public testing::TestWithParam<Moment> {};

TEST_P(Interrupted, GoesOnAfterTheNextStart) {
    const TestFolder folder;
    // The values are copied into the tuple, because the program they come from is gone when the
    // lambda returns.
    const auto left = [&] {
        Program program(folder);
        EXPECT_FALSE(program.Shows("resume"));
        program.finger.Press("play");
        EXPECT_TRUE(program.Until([&] { return GetParam().reached(program); }));
        const table::MatchState& match = program.current.state;
        return std::tuple(match.playerPoint, match.kyokuBattleCount, match.turn,
                          match.reproduction.startYamaHaiOriginalIDList);
    }();
    const auto& [points, hands, turn, wall] = left;
    {
        Program program(folder);
        EXPECT_TRUE(program.finger.Press("resume"));
        // Closed again before the hand has caught up.
        EXPECT_TRUE(program.Until([&] { return program.Hand(); }));
        // Still replaying when it closes, so the stored match must survive a resume that was not
        // completed.
        EXPECT_TRUE(program.current.state.IsReplaying());
    }
    Program program(folder);
    const table::MatchState& match = program.current.state;
    EXPECT_TRUE(program.finger.Press("resume"));
    // Waits until the stored actions have been played back, as points and tiles agree with the
    // earlier run only from then on.
    ASSERT_TRUE(program.Until([&] { return program.Hand() && !match.IsReplaying(); }));
    EXPECT_EQ(match.playerPoint, points);
    EXPECT_EQ(match.kyokuBattleCount, hands);
    // From the result or between hands the next hand begins with a new wall, so turn and wall can
    // be compared just for a hand that goes on.
    if (GetParam().sameHand) {
        EXPECT_EQ(match.turn, turn);
        EXPECT_EQ(match.reproduction.startYamaHaiOriginalIDList, wall);
    }
    // Once the match is live again nothing is left to resume, and it can be played on to the end.
    EXPECT_EQ(program.store.saveData.restartHalfwayData.Get(), "");
    EXPECT_TRUE(program.Until([&] { return program.Shows("ways"); }));
}

INSTANTIATE_TEST_SUITE_P(Moments, Interrupted,
                         testing::Values(Moment{"InTheMiddle", InTheMiddle, true},
                                         Moment{"WhileTheResultShows", WhileTheResultShows, false},
                                         Moment{"BetweenHands", BetweenHands, false}),
                         [](const auto& info) { return info.param.name; });

// Another match takes the place of the interrupted one only after a warning.
TEST(InterruptedMatch, IsGivenUpForANewOne) {
    const TestFolder folder;
    {
        Program program(folder);
        // A run of 3 to lose: cancelling the warning must keep it, and starting the new match sets
        // it to 0.
        program.store.Statistics().SetKey(0, data::RecordType::nowRensho, 3);
        program.finger.Press("play");
        program.Until([&] { return IsDownTo(program, 45); });
    }
    Program program(folder);
    EXPECT_EQ(InterruptedMatch(program.store), "通常対局 東風戦 東一局 現状三位");
    ASSERT_TRUE(program.finger.Press("play"));
    program.stage.Step();
    ASSERT_TRUE(program.finger.Press("キャンセル"));
    // Sixty frames give a cancelled start time to do harm, if it were to go ahead after all.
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
    // Asking for the description also clears a record that cannot be read, which the next line
    // relies on.
    EXPECT_EQ(InterruptedMatch(program.store), "");
    EXPECT_EQ(program.store.saveData.restartHalfwayData.Get(), "");
}

TEST(FirstStart, BringsAidsAndEffectsOnce) {
    const TestFolder folder;
    {
        Program program(folder);
        const data::SaveData& saved = program.store.saveData;
        EXPECT_TRUE(saved.gameEffect && saved.tapEffect && saved.selectHaiMark && saved.tsumoGiriMark &&
                    saved.shantenDisplay);
        // A choice made by the player, which the second start must not overwrite with the first
        // start's settings.
        program.store.saveData.shantenDisplay = false;
    }
    Program program(folder);
    EXPECT_FALSE(program.store.saveData.shantenDisplay);
}

}  // namespace
}  // namespace app
