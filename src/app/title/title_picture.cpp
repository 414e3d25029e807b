#include "app/title/title_picture.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <string>

#include "engine/animation.h"
#include "engine/boxes.h"
#include "engine/stage.h"
#include "engine/widgets.h"
#include "ui/back_ground.h"

namespace app {
namespace {

using namespace engine;

constexpr float turn = 2 * std::numbers::pi_v<float>;

// Tiles on their way around the name. One storm blows behind it and one before it.
class Storm : public BoxTable {
public:
    Storm(Place p, bool inFront) : BoxTable("storm", p, camera, camera), front(inFront) {
        restless = true;
        for (const char* face : {"z1", "z2", "z3", "z4", "s1", "z5", "z6", "z7", "p1", "m1"}) {
            auto& tile = Add<Box>(
                "tile",
                BoxLook{.size = {0.28f, 0.38f, 0.19f}, .face = std::string("tiles/") + face, .back = "tiles/back"});
            tile.shadow = false;
        }
    }

protected:
    void OnFrame() override {
        constexpr float Around = 56, Gathering = 0.8f;  // seconds
        constexpr Point Radius{1.85f, 2.35f};           // within the screen
        time += GetClock().RealDelta();
        const float gathered = ease::Out(std::min(time / Gathering, 1.f)), apart = 1 - gathered;
        alpha = gathered;
        const std::size_t count = Children().size();
        for (std::size_t i = 0; i < count; i++) {
            auto& tile = static_cast<Box&>(*Children()[i]);
            const float part = float(i) / float(count), way = turn * (part + time / Around) - apart;
            const float far = 1 + 0.4f * apart, sway = time * 0.7f + 9 * part;
            tile.at = {far * Radius.x * std::cos(way), far * Radius.y * std::sin(way), 0.06f * std::sin(sway)};
            tile.yaw = 10 * std::sin(sway * 0.8f) + 14 * std::cos(way);
            tile.tilt = 58 + 7 * std::sin(sway * 1.1f);
            tile.SetActive((tile.at.y < 0) == front);
        }
    }

private:
    // From so high that the round becomes the oval of the wind in the logo.
    static constexpr Camera camera{.eye = {0, -7.8f, 4.5f}, .lookAt = {}, .zoom = 860, .centre = {6, 0}};
    bool front;
    float time = 0;
};

// A glint on the gold of the name, every time somewhere else.
class Glint : public Image {
public:
    Glint() : Image("glint", Both({.width = 34, .height = 34}), "effects/spark", Colour::Hex(0xfffbe8)) {
        glides = true;
    }

protected:
    void OnFrame() override {
        static constexpr Point places[] = {{-97, -56}, {68, -48}, {-140, 56}, {101, 42}, {-35, 44}, {22, -22}};
        constexpr float Every = 2.6f, Length = 0.7f;
        const float time = float(GetClock().Real()) / Every, now = std::fmod(time, 1.f) * Every / Length;
        alpha = now < 1 ? std::sin(now * turn / 2) : 0;
        offset = places[std::size_t(time) % std::size(places)];
        rotation = 70 * now;
        scale = Point{1, 1} * (0.3f + 0.7f * alpha);
    }
};

// Falls from above, swaying and turning, again and again.
class Petal : public Image {
public:
    explicit Petal(float s) : Image("petal", {}, "effects/petal", Colour::Hex(0xf7a8b8, 0.3f + 0.4f * s)), seed(s) {
        const float size = 8 + 9 * s;
        place = Both(Spot::At({0, 0}, 0, 0, size, size));
        glides = true;
    }

protected:
    void OnFrame() override {
        const Point canvas = GetStage().CanvasSize();
        const float time = float(GetClock().Real()) * (0.7f + 0.5f * seed) + seed * 400;
        const float way = canvas.y + 60, fallen = std::fmod(time * 26, way);
        const float column = std::fmod(seed * 7.31f + std::floor(time * 26 / way) * 0.618f, 1.f);
        offset = {column * (canvas.x + 80) - 40 + 26 * std::sin(time * 0.8f) - fallen * 0.12f, fallen - 30};
        alpha = std::min({1.f, fallen / 30, (way - fallen) / 30});  // the window may reach beyond the canvas
        rotation = 50 * std::sin(time * 0.9f) + 200 * seed;
        scale = {0.55f + 0.45f * std::cos(time * 1.3f), 1};
    }

private:
    float seed;
};

class Gleam : public Object {
public:
    Gleam() : Object("gleam") {}
    void Draw(Painter& painter) override {
        constexpr float Every = 4.5f, Length = 0.8f, First = 3.3f;
        const float now = std::fmod(float(GetClock().Real()) + First, Every) / Length;
        if (now > 1) return;
        const Rect r = Bounds().Grown(-2);
        const float width = r.height * 0.7f, x = Mix(r.x - width, r.Right() + width, ease::InOut(now));
        painter.Clip(r);
        painter.Area({{x, r.y}, {x + width, r.y}, {x, r.Bottom()}, {x - width, r.Bottom()}},
                     White.Faded(0.5f * std::sin(now * turn / 2)), width / 3);
    }
};

}  // namespace

void AddTitlePicture(Object& scene) {
    scene.Add<ui::BackGround>();
    for (int i = 0; i < 9; i++) scene.Add<Petal>(std::fmod(float(i) * 0.618f, 1.f));
    auto& name = scene.Add<Object>("name", Place{{.y = -150}, {.x = -186, .y = 10}});
    const Place around = Both({.y = 3});
    name.Add<Storm>(around, false);
    name.Add<Image>("logo", Both({.width = 344, .height = 179}), "logo/wordmark");
    name.Add<Glint>();
    name.Add<Storm>(around, true);
}

void AddGleam(Object& button) { button.Add<Gleam>(); }

}  // namespace app
