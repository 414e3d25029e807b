#include "app/scenes.h"
#include "engine/animation.h"
#include "engine/scene_change.h"
#include "engine/stage.h"
#include "engine/widgets.h"
#include "table/view/current_match.h"
#include "ui/back_ground.h"
#include "ui/dialog.h"
#include "ui/sound_manager.h"
#include "ui/theme.h"

namespace app {
namespace {

using namespace engine;
namespace theme = ui::theme;

class Title : public Component {
protected:
    void OnCreated() override {
        GetObject().Need<Button>("play").clicked.Subscribe(*this, [this] {
            auto& match = GetStage().Shared<table::CurrentMatch>();
            match.state.Initialize(match.Services().store, GetStage().random);
            GetStage().Shared<SceneChange>().FadeInOut("Game");
        });
        GetObject().Need<Button>("quit").clicked.Subscribe(*this, [this] { GetStage().Quit(); });
    }
};

}  // namespace

void BuildTitle(Object& scene) {
    scene.Add<ui::BackGround>();
    scene.Add<Image>("logo", Place{{.y = -130, .width = 400, .height = 208}, {.y = -70, .width = 460, .height = 239}}, "logo/wordmark");
    Button& play = scene.Add<Button>("play", Place{{.y = 130, .width = 260, .height = 76}, {.y = 118, .width = 260, .height = 68}}, theme::primary, "対局する");
    play.style.label.size = play.style.disabledLabel.size = 24;
    play.Attach<ui::ClickSound>();
    Button& quit = scene.Add<Button>("quit", Place{{.y = 230, .width = 140, .height = 46}, {.y = 186, .width = 140, .height = 42}}, theme::button, "終了");
    quit.Attach<ui::ClickSound>();
    scene.Attach<ui::PlaySound>(ui::Sound::title2, true);
    scene.Attach<Title>();
}

}  // namespace app
