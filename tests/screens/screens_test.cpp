/*
 * Walks every registered row in both layouts and reports the faults found at each look, then
 * checks the fault finder itself on small scenes that are wrong on purpose. The walk passes a
 * callback as the eye, so a row with several looks is checked several times within one test.
 * Faults are added as failures without stopping, and a single run lists them all with the name of
 * the look.
 */
#include "screens/screens.h"

#include "screens/faults.h"
#include "ui/buttons.h"
#include "ui/theme.h"

namespace screens {
namespace {

using namespace engine;

class EveryScreen : public testing::TestWithParam<std::tuple<Screen, bool>> {};

TEST_P(EveryScreen, CanBeReadAndTouched) {
    const auto& [screen, portrait] = GetParam();
    screen.Walk(portrait, [](Stage& stage, const std::string& name) {
        for (const std::string& fault : Faults(stage)) ADD_FAILURE() << name << ": " << fault;
    });
}

// GoogleTest asks for the values when it is initialised in main, and by then the lists of the
// other files have added their rows. The name may hold only letters, digits and underscores.
INSTANTIATE_TEST_SUITE_P(Screens, EveryScreen, testing::Combine(testing::ValuesIn(All()), testing::Bool()),
                         [](const auto& info) {
                             return std::get<0>(info.param).name + (std::get<1>(info.param) ? "_upright" : "_wide");
                         });

TEST(Faults, AreFound) {
    namespace theme = ui::theme;
    const auto button = [](Object& scene, Spot spot) -> Button& {
        return ui::AddButton(scene, "b", Both(spot), "", theme::button);
    };
    const std::pair<std::function<void(Object&)>, const char*> cases[] = {
        {[&](Object& scene) { button(scene, {390, 0, 60, 44}); }, "is off the canvas"},
        {[&](Object& scene) { button(scene, {0, 0, 60, 30}).leastTouch = {}; }, "has no 44 units"},
        {[&](Object& scene) {
             // The first button covers heights 0 to 44 and the second starts at 30, so they share
             // 14 units.
             button(scene, {0, 0, 60, 44});
             button(scene, {0, 30, 60, 44});
         },
         "is covered by"},
        {[](Object& scene) { scene.Add<Text>("", Both({0, 0, 40, 20}), "二行になる言葉", theme::body); }, "leaves its"},
        {[](Object& scene) { scene.Add<Row>().Add(Fixed(900, 10)); }, "has no room"},
    };
    for (const auto& [build, fault] : cases) {
        Stage stage;
        build(stage.Scene());
        stage.Step();
        const std::vector<std::string> found = Faults(stage);
        // Exactly one fault is expected, so a case must break a single rule and be right in all
        // else. Being an assertion, it also keeps found[0] from being read in an empty list.
        ASSERT_EQ(found.size(), 1u) << fault;
        EXPECT_NE(found[0].find(fault), std::string::npos) << found[0];
    }
}

}  // namespace
}  // namespace screens
