#include "engine/scene_change.h"

#include <algorithm>

#include "engine/painter.h"
#include "engine/stage.h"

namespace engine {
namespace {

class Cover final : public Object {
public:
    explicit Cover(Colour c) : Object("sceneCover"), colour(c) { touchable = true; }
    void Draw(Painter& painter) override { painter.Box(Bounds(), BoxStyle::Plain(colour)); }
    // Nobody should press what can't be seen yet.
    bool Hit(Point) const override { return alpha > 0.5f; }

private:
    Colour colour;
};

}  // namespace

Object& SceneChange::NewCover(float alpha) {
    change.Stop();
    if (current) current->Destroy();
    Object& cover = GetStage().Lasting().Add<Cover>(colour);
    cover.alpha = alpha;
    current = cover;
    return cover;
}

void SceneChange::FadeIn(SceneId scene) {
    Object& cover = NewCover(1);
    GetStage().Load(scene);
    change = Start(Uncover(cover));
}

void SceneChange::FadeInOut(SceneId scene) {
    if (!IsRunning()) change = Start(CoverAndLoad(NewCover(0), scene));
}

Routine SceneChange::Uncover(Object& cover) {
    while (cover.alpha > 0) {
        co_await NextFrame();
        cover.alpha = std::max(0.f, cover.alpha - speed * GetClock().RealDelta());
    }
    cover.Destroy();
}

Routine SceneChange::CoverAndLoad(Object& cover, SceneId scene) {
    while (cover.alpha < 1) {
        co_await NextFrame();
        cover.alpha = std::min(1.f, cover.alpha + speed * GetClock().RealDelta());
    }
    GetStage().Load(scene);
    co_await NextFrame();
    co_await NextFrame();  // the scene's first one may take long, and the cover should not jump for it
    co_await Uncover(cover);
}

}  // namespace engine
