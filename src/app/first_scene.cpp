#include "app/first_scene.h"

#include "engine/animation.h"
#include "engine/boxes.h"
#include "engine/sound.h"
#include "engine/stage.h"
#include "engine/widgets.h"
#include "ui/theme.h"

namespace app {
namespace {

using namespace engine;
namespace theme = ui::theme;

constexpr Camera upright{.eye = {0, -4.4f, 12.5f}, .lookAt = {}, .zoom = 1390, .centre = {225, 330}};
constexpr Camera wide{.eye = {0, -4.6f, 12}, .lookAt = {}, .zoom = 1265, .centre = {400, 175}};

// Lays a tile on the table at every press of the button.
class Discards : public Component {
protected:
    void OnCreated() override {
        GetObject().Need<Button>("discard").clicked.Subscribe(*this, [this] { Start(Discard()); });
    }

private:
    Routine Discard() {
        static constexpr const char* faces[] = {"m1", "p5", "s1", "z7", "m0", "p9", "s8", "z1", "z6", "p1", "m7", "s3"};
        const int index = count++ % 12;
        const Point3 from{0.4f, -2.6f, 0.7f},
            to{(float(index % 6) - 2.5f) * 0.266f, -0.35f - float(index / 6) * 0.36f, 0};
        if (index == 0)
            for (Box* old : GetObject().All<Box>()) old->Destroy();
        Box& tile = GetObject().Need("table").Add<Box>(
            "tile", BoxLook{.face = "tiles/" + std::string(faces[index]), .back = "tiles/back"}, from);
        draw.Play();
        co_await Tween(theme::eased, [&tile, from, to](float t) {
            tile.at = Mix(from, to, t);
            tile.yaw = 25 * (1 - t);
        });
        click.Play();
    }

    int count = 0;
    Sound draw{"draw"}, click{"set1"};
};

}  // namespace

void BuildFirstScene(Object& scene) {
    scene.Add<Panel>("felt", Place{}, BoxStyle{.top = theme::felt, .bottom = theme::feltEdge});
    scene.Add<BoxTable>("table", Place{}, upright, wide);
    scene.Add<Text>(
        "title", Place{.portrait = {0, -330, 400, 70}, .landscape = {0, -185, 500, 60}}, "麻雀嵐雀",
        TextStyle{.font = Font::Brush, .size = theme::sizeHuge, .colour = theme::gold, .shadow = theme::shade});
    scene.Add<Text>("hint", Place{.portrait = {0, 250, 400, 30}, .landscape = {0, 130, 500, 24}},
                    "ボタンを押すと、牌が卓に出ます。", theme::small);
    scene.Add<Button>("discard", Place{.portrait = {0, 310, 180, 52}, .landscape = {0, 175, 180, 48}}, theme::primary,
                      "打牌");
    scene.Attach<Discards>();
}

}  // namespace app
