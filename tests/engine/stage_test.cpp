#include "engine/stage.h"
#include <gtest/gtest.h>
#include "engine/version.h"
using namespace engine;
struct Tile : Object {
    Tile(std::string_view n, Place p) : Object(n, p) { touchable = true; }
    std::string* log;
    void OnClick(const Pointer&) override { *log += "click"; }
    void OnEnter(const Pointer&) override { *log += "enter "; }
};
struct B : Component {
    int frames = 0;
    void OnFrame() override { frames++; }
};
TEST(First, Works) {
    Stage s;
    std::string log;
    auto& t = s.Scene().Add<Tile>("t", Both({0, 0, 50, 50}));
    t.log = &log;
    t.Attach<B>();
    s.Step();
    s.Click({400, 225});
    EXPECT_EQ(log, "enter click");
    auto& c = Clone(t);
    c.Destroy();
    s.Step();
    EXPECT_EQ(t.Get<B>()->frames, 2);
    int n = 0;
    t.Start(After(0.1, [&] { n++; }));
    s.clock.RunUntil([&] { return n > 0; });
    EXPECT_EQ(n, 1);
    EXPECT_EQ(CompareVersion("1.10", "1.9"), 1);
}
