#include "engine/painter.h"

#include <gtest/gtest.h>

#include <cmath>
#include <random>

#include "engine/log.h"
#include "support/folder.h"

using namespace engine;

namespace {

constexpr Point Small{160, 90};

Pixel At(const Painter& painter, int x, int y) { return painter.Frame().Row(y)[x]; }

int Distance(Pixel a, Pixel b) {
    int most = 0;
    for (int k = 0; k < 32; k += 8) most = std::max(most, std::abs(int(a >> k & 255) - int(b >> k & 255)));
    return most;
}

template <class F>
void Draw(Painter& painter, int scale, F draw) {
    painter.Begin(int(Small.x) * scale, int(Small.y) * scale, Small);
    draw();
    painter.End();
}

// Everything that a painter can draw, at random places.
void DrawSomething(Painter& p, std::mt19937& dice) {
    const auto in = [&](float from, float to) { return std::uniform_real_distribution<float>(from, to)(dice); };
    const Colour colour{in(0, 1), in(0, 1), in(0, 1), in(0, 1) < 0.4f ? 1 : in(0, 1)};
    const Rect where{in(-20, 150), in(-20, 80), in(1, 70), in(1, 50)};
    p.Save();
    if (in(0, 1) < 0.3f) p.Move(Transform::Of({in(0, 80), in(0, 50)}, {in(0.5f, 1.5f), 1}, in(-180, 180)));
    if (in(0, 1) < 0.2f) p.Clip({in(0, 80), in(0, 40), 60, 40});
    if (in(0, 1) < 0.2f) p.Fade(in(0, 1));
    const Point quad[4] = {where.Corner(),
                           {where.Right(), where.y + 3},
                           {where.Right() - 2, where.Bottom()},
                           {where.x + 2, where.Bottom()}};
    switch (std::uniform_int_distribution(0, 7)(dice)) {
        case 0: p.Image("tiles/m5", where, colour, {in(0, 1), Fill::From(int(in(0, 3.9f)))}); break;
        case 1:
            p.Box(where,
                  {.top = colour, .bottom = White, .radius = in(0, 9), .border = in(0, 3), .borderColour = colour});
            break;
        case 2: p.Box(where, {.top = colour, .bottom = colour, .radius = 4, .shadow = Black.Faded(0.5f)}); break;
        case 3: p.Text("麻雀 12", where, {.size = 12, .colour = colour}); break;
        case 4: p.Quad("tiles/p1", quad, colour); break;
        case 5: p.Area(quad, colour, in(0, 8)); break;
        case 6: p.Polygon(quad, colour); break;
        case 7: p.Line(quad, in(0.5f, 4), colour); break;
    }
    p.Restore();
}

}  // namespace

// The heart of the painter: what it kept from earlier frames must not be told from a frame drawn anew.
TEST(Painter, KeepsOnlyWhatIsStillTrue) {
    Painter keeping;
    Painter::Layer layer, freshLayer;
    std::vector<unsigned> seeds(12), below(6);
    std::mt19937 dice(7);
    for (int frame = 0; frame < 60; frame++) {
        if (frame % 3) seeds[dice() % seeds.size()] = dice();
        if (frame % 4 == 0) below[dice() % below.size()] = dice();
        const auto draw = [&](Painter& painter, Painter::Layer& own) {
            const auto all = [&](const std::vector<unsigned>& from) {
                for (const unsigned seed : from) {
                    std::mt19937 same(seed);
                    DrawSomething(painter, same);
                }
            };
            Draw(painter, frame < 30 ? 2 : 3, [&] {
                all({seeds.begin(), seeds.begin() + 6});
                painter.Save();
                painter.Fade(0.75f);
                painter.Keep(own, [&] { all(below); });
                painter.Restore();
                all({seeds.begin() + 6, seeds.end()});
            });
        };
        draw(keeping, layer);
        Painter fresh;
        Painter::Layer empty;
        draw(fresh, empty);
        ASSERT_EQ(keeping.Frame().px, fresh.Frame().px) << "in frame " << frame;
    }
}

TEST(Painter, DrawsNothingWhenNothingChanges) {
    Painter painter;
    const auto frame = [&](float x) {
        Draw(painter, 4, [&] {
            painter.Box({0, 0, 160, 90}, BoxStyle::Plain(Colour::Hex(0x204040)));
            painter.Text("牌", {x, 10, 20, 20}, {});
        });
        int pixels = 0;
        for (const Painter::Part& part : painter.Changed()) pixels += part.w * part.h;
        return pixels;
    };
    EXPECT_EQ(frame(10), 640 * 360);
    EXPECT_EQ(frame(10), 0);
    const int moved = frame(12);
    EXPECT_GT(moved, 0);
    EXPECT_LT(moved, 640 * 360 / 8);
}

TEST(Painter, FitsTheCanvasIntoAnyWindow) {
    Painter painter;
    for (const auto& [w, h] : {std::pair{1, 1}, {3, 700}, {333, 777}, {1000, 20}, {640, 360}}) {
        painter.Begin(w, h, Small);
        painter.Box({-999, -999, 9999, 9999}, BoxStyle::Plain(White));
        painter.Image("tiles/m1", {0, 0, 160, 90});
        painter.Text("麻雀", {0, 0, 160, 90}, {});
        painter.NinePatch("tiles/back", {0, 0, 160, 90}, 12);
        painter.Move(Transform::Of({80, 45}, {1, 1}, 30));
        painter.Image("tiles/m1", {0, 0, 40, 60}, White, {0.01f, Fill::Right});
        painter.Move(Transform::Of({}, {1, 0}, 0) * Transform::Of({}, {1, 1}, 20));  // pressed flat
        painter.Box({0, 0, 40, 60}, BoxStyle::Plain(White));
        painter.End();
        EXPECT_EQ(painter.Frame().w, w);
    }
    painter.Begin(200, 90, Small);
    painter.Box({0, 0, 160, 90}, BoxStyle::Plain(White, 4));
    painter.Box({0, 70, 160, 10}, BoxStyle::Plain(White));  // a bar goes on to the window's edges
    painter.End();
    EXPECT_EQ(At(painter, 0, 75), 0xffffffff);
    EXPECT_EQ(At(painter, 199, 75), 0xffffffff);
    EXPECT_EQ(At(painter, 19, 45), 0xff000000);
    EXPECT_EQ(At(painter, 20, 45), 0xffffffff);
    EXPECT_EQ(At(painter, 179, 45), 0xffffffff);
    EXPECT_EQ(At(painter, 180, 45), 0xff000000);
}

TEST(Painter, LetsNothingShineThroughTheSeamsOfANinePatch) {
    const auto middleRow = [](Colour ground) {
        Painter painter;
        Draw(painter, 1, [&] {
            painter.Box({0, 0, 160, 90}, BoxStyle::Plain(ground));
            painter.NinePatch("tables/0", {10.4f, 10.4f, 100, 60}, 9);
        });
        return std::vector(painter.Frame().Row(40) + 12, painter.Frame().Row(40) + 108);
    };
    EXPECT_EQ(middleRow(White), middleRow(Black));
}

TEST(Painter, MixesColoursAsTheyAreNamed) {
    Painter painter;
    Draw(painter, 1, [&] {
        painter.Box({0, 0, 160, 90}, BoxStyle::Plain(Colour::Hex(0x404040)));
        painter.Box({10, 10, 20, 20}, BoxStyle::Plain(Colour::Hex(0xff8000)));
        painter.Save();
        painter.Fade(0.5f);
        painter.Box({40, 10, 20, 20}, BoxStyle::Plain(Colour::Hex(0xff8000)));
        painter.Image("tiles/blank", {70, 10, 30, 40}, Colour::Hex(0x000000));
        painter.Restore();
        painter.Image("tiles/blank", {110, 10, 30, 40}, White, {0.5f, Fill::Top});
    });
    EXPECT_EQ(At(painter, 20, 20), 0xffff8000);
    EXPECT_LE(Distance(At(painter, 50, 20), 0xffa06020), 2);
    EXPECT_LE(Distance(At(painter, 85, 30), 0xff202020), 2);
    EXPECT_GT(At(painter, 125, 20) & 255, 200u);
    EXPECT_EQ(At(painter, 125, 40), 0xff404040);
}

// A text on its side is as sharp as an upright one: the same pixels, turned.
TEST(Painter, KeepsPixelsWholeInAQuarterTurn) {
    Painter upright, turned;
    const TextStyle style{.size = 14, .across = Align::Start, .down = Align::Start};
    Draw(upright, 2, [&] { upright.Text("東 27,000", {10, 10, 80, 20}, style); });
    Draw(turned, 2, [&] {
        turned.Move(Transform::Of({50, 0}, {1, 1}, 90));
        turned.Text("東 27,000", {10, 10, 80, 20}, style);
    });
    int different = 0, inked = 0;
    for (int y = 20; y < 60; y++)
        for (int x = 20; x < 170; x++) {
            const Pixel a = At(upright, x, y), b = At(turned, 99 - y, x);
            inked += (a & 255) > 128;
            different += Distance(a, b) > 4;
        }
    EXPECT_GT(inked, 200);
    EXPECT_EQ(different, 0);
}

TEST(Painter, ShowsThatAPictureIsMissingAndSaysSoOnce) {
    int lines = 0;
    SetLogSink([&](Level, std::string_view line) { lines += line.find("no/such/picture") != line.npos; });
    Painter painter;
    for (int i = 0; i < 3; i++) Draw(painter, 1 + i, [&] { painter.Image("no/such/picture", {10, 10, 40, 40}); });
    SetLogSink({});
    EXPECT_EQ(lines, 1);
    EXPECT_NE(At(painter, 90, 90), 0xff000000);
}

TEST(Painter, SavesWhatAPlayerSees) {
    const TestFolder folder;
    Painter painter;
    Draw(painter, 1, [&] { painter.Image("tiles/z7", {0, 0, 60, 80}); });
    EXPECT_TRUE(painter.Frame().SavePng(folder / "frame.png"));
    EXPECT_GT(std::filesystem::file_size(folder / "frame.png"), 500u);
    EXPECT_FALSE(painter.Frame().SavePng(folder / "no/frame.png"));
}

TEST(Painter, LightOnlyBrightens) {
    Painter painter;
    const Colour ground = Colour::Hex(0x204060), light = Colour::Hex(0xff8000);
    const auto shown = [&](Colour tint, float degrees) {
        Draw(painter, 1, [&] {
            painter.Box({0, 0, Small.x, Small.y}, BoxStyle::Plain(ground));
            painter.Save();
            painter.Shine();
            painter.Move(Transform::Of({80, 45}, {1, 1}, degrees));
            painter.Image("tiles/blank", {-30, -40, 60, 80}, tint);
            painter.Restore();
            painter.Box({0, 0, 10, 10}, BoxStyle::Plain(ground));
        });
        return At(painter, 80, 45);
    };
    for (const float degrees : {0.f, 30.f}) {
        const Pixel lit = shown(light, degrees);
        EXPECT_EQ(lit >> 16 & 255, 255u);  // and no brighter than white
        EXPECT_GT(lit >> 8 & 255, 0x90u);
        EXPECT_LE(Distance(lit & 255, 0x60), 1);
        EXPECT_EQ(shown(Black, degrees), At(painter, 5, 5));
        EXPECT_EQ(shown(light.Faded(0), degrees), At(painter, 5, 5));
    }
}

TEST(Painter, ShowsWhatIsStillBeingMade) {
    Painter patient, hasty;
    const auto draw = [](Painter& painter) {
        Draw(painter, 4, [&] { painter.Image("tiles/front/m5", {10, 10, 45, 60}); });
    };
    Draw(patient, 4, [&] {
        patient.Save();
        patient.Rehearse();
        patient.Image("tiles/front/m5", {10, 10, 45, 60});
        patient.Image("no such picture", {10, 10, 45, 60});
        patient.Box({0, 0, 50, 50}, BoxStyle::Plain(White));
        patient.Text("麻雀", {0, 0, 50, 50}, {});
        patient.Restore();
    });
    EXPECT_EQ(At(patient, 100, 100), 0xff000000);
    draw(patient);
    draw(hasty);
    EXPECT_EQ(patient.Frame().px, hasty.Frame().px);
}

TEST(Pixmap, ShrinksToTheMeanOfWhatEachPixelCovers) {
    Pixmap wide(3, 2);
    wide.px = {0xff000000, 0xff005a00, 0xff00b400,  //
               0xff00001e, 0xff005a1e, 0xff00b41e};
    EXPECT_EQ(Shrunk(wide, 2, 1).px, (std::vector<Pixel>{0xff001e0f, 0xff00960f}));
}
