#include "engine/second_press.h"

#include <gtest/gtest.h>

#include "engine/stage.h"
#include "engine/widgets.h"

using namespace engine;

namespace {

// Buttons that lie on each other; a press takes the topmost away.
struct Pile {
    explicit Pile(std::initializer_list<const char*> names) {
        for (const char* name : names) {
            Button& button = stage.Scene().Add<Button>(name, Both({0, 0, 100, 50}), ButtonStyle{});
            button.MoveToBack();
            button.guarded = button.name != "back";
            button.clicked.Subscribe(button, [this, &button] {
                heard += button.name + " ";
                button.Destroy();
            });
        }
        stage.Step();
    }
    // One press follows the other after so many seconds.
    std::string Press(int times, double pace, Point by = {}) {
        for (; times > 0; times--, stage.clock.Miss(pace - 0.1)) {
            at.x += times % 2 ? 10.f : -10.f;  // no finger returns exactly
            if (!guard.Strays(stage, at)) stage.PointerDown(at);
            stage.PointerMove(at + by);
            stage.clock.Miss(0.1);
            guard.Released(stage);
            stage.PointerUp(at + by);
            stage.Step(0);
        }
        return std::exchange(heard, "");
    }
    Stage stage;
    SecondPress guard;
    Point at = stage.CanvasSize() * 0.5f;
    std::string heard;
};

TEST(SecondPress, IsKeptOffWhatTheFirstHasBroughtUp) {
    for (const double pace : {0.2, 0.4, 0.6, 0.9}) {
        EXPECT_EQ(Pile({"shop", "buy"}).Press(2, pace), "shop ") << pace;
        EXPECT_EQ(Pile({"take", "back"}).Press(2, pace), pace < 0.5 ? "take " : "take back ") << pace;
        EXPECT_EQ(Pile({"next", "next"}).Press(2, pace), pace < 0.3 ? "next " : "next next ") << pace;
    }
    EXPECT_EQ(Pile({"shop", "buy"}).Press(2, 1.1), "shop buy ");
    Pile clickedTwice({"shop", "buy"});
    clickedTwice.Press(1, 0.2);
    clickedTwice.Press(1, 0.9);
    EXPECT_EQ(clickedTwice.Press(1, 0.9), "") << "once more after a double click";
}

TEST(SecondPress, CostsWhoMeansEachOneOnlyOne) {
    for (const double pace : {0.4, 0.5, 0.6, 0.8, 1.2})
        EXPECT_EQ(Pile({"a", "b", "back", "c", "d"}).Press(6, pace), "a b back c d ") << pace;
}

TEST(SecondPress, MayFollowAtOnceWhereTheFirstOneHasScrolled) {
    EXPECT_EQ(Pile({"row 1", "row 2"}).Press(2, 0.5, {40, 0}), "row 1 row 2 ");
}

}  // namespace
