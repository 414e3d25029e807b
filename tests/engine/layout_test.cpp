#include "engine/layout.h"

#include <gtest/gtest.h>

#include "engine/painter.h"
#include "engine/stage.h"
#include "engine/widgets.h"

using namespace engine;

namespace {

// A stage in landscape, 800 x 450.
struct Layout : testing::Test {
    void Expect(const Object& object, Rect wanted) {
        const Rect at = object.CanvasBounds();
        EXPECT_NEAR((at.Corner() - wanted.Corner()).Length() + (at.Size() - wanted.Size()).Length(), 0, 0.05f)
            << at.x << ", " << at.y << ", " << at.width << " x " << at.height;
    }
    Stage stage;
    Object& scene = stage.Scene();
};

TEST_F(Layout, WhatGrowsSharesWhatTheOthersLeave) {
    Row& row = scene.Add<Row>(StackStyle(10, Padding::Even(20)));
    Object &fixed = row.Add(Fixed(100, 50)), &one = row.Add(Grow().Aligned(Align::Fill));
    row.Add(Square(30)).SetActive(false);
    Object &two = row.Add(Grow(2).Height(10)), &bounded = row.Add(Grow(9).MostWidth(30).Height(10));
    Object& floating = row.Add(Floating());
    stage.Step();
    Expect(fixed, {20, 200, 100, 50});
    Expect(one, {130, 20, 200, 410});
    Expect(two, {340, 220, 400, 10});
    Expect(bounded, {750, 220, 30, 10});
    Expect(floating, {0, 0, 800, 450});
}

TEST_F(Layout, WhatIsRehearsedOffStageHasTheSizeThatItWillBeShownIn) {
    Object& offStage = scene.Add<Object>("off", Place{});
    offStage.SetActive(false);
    Row& row = offStage.Add<Row>();
    const Object& picture = row.Add(Fixed(30, 40));
    stage.Step();
    Painter painter;
    painter.Begin(800, 450, stage.CanvasSize());
    row.Rehearse(painter);
    EXPECT_EQ(picture.Size(), (Point{30, 40}));
}

TEST_F(Layout, ANestIsRightInItsFirstFrameAndFollowsItsTextsAndTheWindow) {
    Flow& flow = scene.Add<Flow>();
    Column& column = flow.Add<Column>(Grow());
    Row& line = column.Add<Column>().Add<Column>().Add<Row>();
    Text& text = line.Add<Text>(Grow(), TextStyle{}, "麻雀");
    const Object &beside = line.Add(Width(100)), &below = column.Add(Height(5)), &other = flow.Add(Grow());
    stage.Step();
    const float oneLine = text.Size().y;
    EXPECT_GT(oneLine, 16);
    Expect(below, {0, oneLine, 400, 5});
    Expect(other, {400, 0, 400, 450});

    for (int i = 0; i < 10; i++) text.text += "麻雀";
    stage.Step();
    EXPECT_NEAR(below.CanvasBounds().y, 2 * oneLine, 1);
    EXPECT_NEAR(beside.Size().x, 100, 0.01f);

    stage.SetWindowSize(450, 800);
    stage.Step();
    Expect(other, {0, 400, 450, 400});
}

TEST_F(Layout, AScrollViewShowsAllItCanAndGivesWayFirst) {
    Column& column = scene.Add<Column>();
    auto& view = column.Add<ScrollView>("view", Place{});
    const Object &last = view.Content().Add(Height(200)), &button = column.Add(Height(50));
    stage.Step();
    Expect(button, {0, 200, 800, 50});
    view.Content().Add(Height(1000)).MoveToBack();
    view.Reveal(last);
    Expect(button, {0, 400, 800, 50});
    Expect(last, {0, 200, 800, 200});
}

TEST_F(Layout, AGridFillsLinesOrColumns) {
    Grid& grid = scene.Add<Grid>(ByLayout(1, 2), 10);
    const Object &first = grid.Add(LeastHeight(20)), &heading = grid.Add(WholeLine().Height(5));
    const Object &low = grid.Add(), &high = grid.Add(Height(40));
    Grid& down = scene.Add<Grid>(Grid::Cells{.count = 2, .size = {20, 10}, .downFirst = true}, 5);
    for (int i = 0; i < 5; i++) down.Add();
    Grid& table = scene.Add<Grid>(Grid::Cells{.count = 2, .linesTouch = true}, 10);
    for (int i = 0; i < 4; i++) table.Add(Height(20));
    stage.Step();
    Expect(first, {0, 0, 395, 20});
    Expect(heading, {0, 30, 800, 5});
    Expect(low, {0, 45, 395, 40});
    Expect(high, {405, 45, 395, 40});
    Expect(*down.Children()[3], {25, 15, 20, 10});
    Expect(*table.Children()[3], {405, 20, 395, 20});
}

TEST_F(Layout, WhatHasNotChangedIsNotMeasured) {
    struct Counted : Object {
        Extent Measure(float) const override {
            measured++;
            return Extent{};
        }
        mutable int measured = 0;
    };
    const Counted& counted = scene.Add<Column>().Add<Row>().Add<Counted>();
    stage.Step();
    const int first = counted.measured;
    scene.Add<Text>(TextStyle{}, "elsewhere");
    for (int i = 0; i < 5; i++) stage.Step();
    EXPECT_GT(first, 0);
    EXPECT_EQ(counted.measured, first);
}

}  // namespace
