#include "app/first_scene.h"

#include <gtest/gtest.h>

#include "engine/boxes.h"
#include "engine/stage.h"

using namespace engine;

// The whole scene, as a player sees it, without any display.
TEST(FirstScene, ShowsTilesInBothLayouts) {
    for (const auto& [w, h] : {std::pair{800, 450}, {450, 800}}) {
        Stage stage;
        stage.SetWindowSize(w, h);
        app::BuildFirstScene(stage.Scene());
        stage.Step();
        for (int i = 0; i < 3; i++) {
            stage.Click(stage.Scene().Need("discard").CanvasPosition());
            for (int k = 0; k < 20; k++) stage.Step();
        }
        Painter painter;
        painter.Begin(w * 2, h * 2, stage.CanvasSize());
        stage.Draw(painter);
        painter.End();
        const auto tiles = stage.Scene().All<Box>();
        ASSERT_EQ(tiles.size(), 3u);
        const auto& table = stage.Scene().Need<BoxTable>("table");
        for (const Box* tile : tiles) {
            const auto corners = table.Outline(*tile);
            const Point p = table.ToCanvas()(Mix(corners[0], corners[2], 0.08f)) * 2;
            EXPECT_GT(painter.Frame().Row(int(p.y))[int(p.x)] & 255, 180u);  // ivory
        }
    }
}
