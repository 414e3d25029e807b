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

}  // namespace
}  // namespace app
