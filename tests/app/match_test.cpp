#include <gtest/gtest.h>

#include "app/finger.h"
#include "app/scenes.h"
#include "engine/painter.h"
#include "table/flow/table_fixture.h"
#include "table/view/current_match.h"
#include "ui/main_manager.h"

namespace app {
namespace {

struct Setup {
    bool portrait, sanma;
    std::uint64_t seed;
};

class WholeMatch : public testing::TestWithParam<Setup> {};

// From the title through every hand to the settlement and back, by touch alone.
TEST_P(WholeMatch, EndsLikeTheSameMatchWithoutAWindow) {
    const auto [portrait, sanma, seed] = GetParam();
    engine::Stage stage(std::make_unique<engine::Preferences>(), engine::Random(seed));
    stage.SetWindowSize(portrait ? 450 : 800, portrait ? 800 : 450);
    AddScenes(stage);
    auto& current = stage.Shared<table::CurrentMatch>();
    current.computer = table::Eager;
    data::Store& store = stage.Shared<ui::MainManager>().Store();
    store.settings.SetKey(rules::SettingType::BattleType, 0);
    store.settings.SetKey(rules::SettingType::Sanma, sanma ? 0 : 1);
    Finger finger(stage);
    const auto run = [&](auto done, int mostFrames) {
        for (int frame = 0; frame < mostFrames; frame++) {
            if (done()) return true;
            finger.Act();
            stage.Step();
        }
        return false;
    };
    stage.Step();
    ASSERT_TRUE(run([&] { return stage.SceneName() == "Title"; }, 10));
    ASSERT_TRUE(finger.Press("play"));
    ASSERT_TRUE(run([&] { return stage.SceneName() == "Game"; }, 300));
    const auto over = [&] {
        engine::Object* ways = stage.Scene().Find("ways");
        return ways && ways->IsActive();
    };
    ASSERT_TRUE(run(over, 60 * 3600)) << "hand " << current.state.kyokuBattleCount << " turn " << current.state.turn;
    const std::vector<int> points = current.state.playerPoint;
    const int hands = current.state.kyokuBattleCount;
    ASSERT_TRUE(finger.Press("toTitle"));
    ASSERT_TRUE(run([&] { return stage.SceneName() == "Title"; }, 300));

    table::TestTable alone(0, nullptr, table::Eager);
    alone.services.random = current.Services().random;
    alone.store.settings.SetKey(rules::SettingType::BattleType, 0);
    alone.store.settings.SetKey(rules::SettingType::Sanma, sanma ? 0 : 1);
    alone.NewMatch();
    ASSERT_TRUE(alone.Play());
    EXPECT_EQ(alone.match.playerPoint, points);
    EXPECT_EQ(alone.match.kyokuBattleCount, hands);
}

INSTANTIATE_TEST_SUITE_P(Layouts, WholeMatch,
                         testing::Values(Setup{true, false, 1}, Setup{false, false, 2}, Setup{true, true, 3}, Setup{false, true, 4}),
                         [](const auto& info) {
                             return std::string(info.param.portrait ? "Portrait" : "Landscape") + (info.param.sanma ? "Three" : "Four");
                         });

// A child with the phone: taps and drags everywhere, turns it, puts it away and takes it out again.
TEST(GameScene, SurvivesRoughHandlingAndKeepsTheMatch) {
    for (std::uint64_t seed = 1; seed <= 6; seed++) {
        SCOPED_TRACE(seed);
        engine::Stage stage(std::make_unique<engine::Preferences>(), engine::Random(seed));
        AddScenes(stage);
        auto& current = stage.Shared<table::CurrentMatch>();
        current.computer = table::Eager;
        stage.Step();
        engine::Random dice = stage.random.Derive("child");
        Finger finger(stage);
        const auto somewhere = [&] {
            const engine::Point all = stage.CanvasSize();
            return engine::Point{dice.Range(0.f, all.x), dice.Range(dice.Range(0, 3) ? all.y * 0.7f : 0.f, all.y)};
        };
        int turns = 0;
        for (int frame = 0; frame < 20000; frame++) {
            switch (dice.Range(0, 12)) {
                case 0: stage.PointerDown(somewhere()); break;
                case 1: stage.PointerMove(somewhere()); break;
                case 2: stage.PointerUp(somewhere()); break;
                case 3: stage.PointerCancel(); break;
                case 4:
                case 5: stage.Click(somewhere()); break;
                case 6:
                    if (dice.Range(0, 40) == 0) stage.SetWindowSize(dice.Range(1, 2000), dice.Range(1, 2000));
                    break;
                case 7:
                    if (dice.Range(0, 40) == 0) stage.inBackground = !stage.inBackground;
                    break;
                default: break;
            }
            // Back at the table, wherever a touch has led.
            if (dice.Range(0, 60) == 0) finger.Press("back");
            if (stage.SceneName() == "Title" && !finger.Press("対局する")) finger.Press("play");
            stage.Step();
            table::GameTable* view = stage.Scene().Get<table::GameTable>();
            if (!view || !view->Hand() || !view->IsDealt()) continue;
            turns = std::max(turns, 70 - current.state.turn);
            for (const table::PlayerBase* player : view->Hand()->AllPlayer()) {
                // One more after a draw or a call, until the discard.
                const std::size_t tiles = player->GetAllTeHai().size() + 3 * player->furo.size();
                ASSERT_TRUE(tiles == 13 || tiles == 14) << tiles << " in frame " << frame;
            }
        }
        EXPECT_GT(turns, 10);
    }
}

TEST(GameScene, KeepsTheHandWhenTheWindowIsClosed) {
    engine::Stage stage(std::make_unique<engine::Preferences>(), engine::Random(5));
    AddScenes(stage);
    auto& current = stage.Shared<table::CurrentMatch>();
    current.computer = table::Eager;
    Finger finger(stage);
    stage.Step();
    finger.Press("play");
    while (current.state.turn == 0 || current.state.turn > 50) finger.Act(), stage.Step();
    const int turn = current.state.turn;
    stage.Quit();
    for (int frame = 0; frame < 300 && !stage.HasQuit(); frame++) stage.Step();
    EXPECT_TRUE(stage.HasQuit());

    data::Store& store = current.Services().store;
    table::MatchState resumed;
    ASSERT_EQ(table::Resume(resumed, store, store.saveData.restartHalfwayData.Get()), "");
    table::TestTable alone(0, nullptr, table::Eager);
    alone.match = std::move(resumed);
    alone.Start();
    EXPECT_TRUE(alone.clock.RunUntil([&] { return alone.match.turn > 0 && alone.match.turn <= turn; }));
}

}  // namespace
}  // namespace app
