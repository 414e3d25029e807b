#include "engine/boxes.h"

#include <gtest/gtest.h>

#include "engine/stage.h"
#include "support/frames.h"

using namespace engine;

namespace {
constexpr Camera Upright{{0, -4.4f, 12.5f}, {}, 1390, {225, 320}}, Wide{{0, -4.6f, 12}, {}, 1265, {400, 185}};
}

TEST(BoxTable, FindsOnTheScreenWhatLiesOnTheTable) {
    Stage stage;
    BoxTable& table = stage.Scene().Add<BoxTable>("table", Place{}, Upright, Wide);
    Solid& right = table.Add<Solid>("right", Point3{}, 90.f);
    Box& near = table.Add<Box>("near", BoxLook{}, Point3{0.5f, -1, 0});
    Box& across = right.Add<Box>("across", BoxLook{}, Point3{0, -1, 0});
    Box& raised = table.Add<Box>("raised", BoxLook{}, Point3{0.5f, -1, 0.19f});
    for (const auto& [w, h] : {std::pair{800, 450}, {450, 800}}) {
        stage.SetWindowSize(w, h);
        stage.Step();
        for (const Point3 p : {Point3{}, {1, 2, 0}, {-1.5f, -0.5f, 0}}) {
            const auto back = table.OnTable(table.ToCanvas()(table.Project(p)));
            ASSERT_TRUE(back);
            EXPECT_NEAR(back->x, p.x, 0.001f);
            EXPECT_NEAR(back->y, p.y, 0.001f);
        }
        const auto seenAt = [&](Point3 p) { return table.Pick(table.ToCanvas()(table.Project(p))); };
        EXPECT_EQ(seenAt({1, 0, 0.19f}), &across);  // the right player's front is at the right
        EXPECT_EQ(seenAt({0.5f, -1, 0.38f}), &raised);
        raised.SetActive(false);
        EXPECT_EQ(seenAt({0.5f, -1, 0.19f}), &near);
        raised.SetActive(true);
        EXPECT_EQ(seenAt({-1, -1, 0}), nullptr);
        const auto outline = table.Outline(near);
        EXPECT_NEAR(outline[0].x, table.Project({0.5f - 0.13f, -1 + 0.175f, 0.19f}).x, 0.01f);
    }
}

// However a box is turned, it rests on the table.
TEST(BoxTable, TurnsBoxesOnTheTable) {
    Stage stage;
    stage.SetWindowSize(800, 450);
    BoxTable& table = stage.Scene().Add<BoxTable>("table", Place{}, Upright, Wide);
    Box& box = table.Add<Box>("box", BoxLook{.face = "tiles/m1", .back = "tiles/back"});
    Painter painter;
    const auto middle = [&](float tilt, Point3 at) {
        box.tilt = tilt;
        stage.Update(0.02);
        Paint(stage, painter, 800, 450);
        stage.Finish();
        const Point p = table.ToCanvas()(table.Project(at));
        return painter.Frame().Row(int(p.y))[int(p.x)];
    };
    const auto isIvory = [](Pixel p) { return (p & 255) > 150; };
    const auto isOrange = [](Pixel p) { return (p >> 16 & 255) > 120 && (p & 255) < 110; };
    EXPECT_TRUE(isIvory(middle(0, {0.11f, 0.15f, 0.19f})));
    EXPECT_TRUE(isOrange(middle(180, {0, 0, 0.19f})));
    EXPECT_TRUE(isIvory(middle(90, {0.11f, -0.095f, 0.05f})));  // standing: its face to the player
    EXPECT_EQ(table.Pick(table.ToCanvas()(table.Project({0, -0.095f, 0.34f}))), &box);
}
