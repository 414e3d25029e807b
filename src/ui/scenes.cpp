#include "ui/scenes.h"

#include "engine/scene_change.h"
#include "engine/stage.h"

namespace ui {

void GoTo(const engine::Actor& from, SceneName scene) {
    from.GetStage().Scene().inert = true;  // what is set up for the next scene stays as it is
    // A scene takes touches and replies before its cover has gone, and what they have set up must not be left behind.
    auto& change = from.GetStage().Shared<engine::SceneChange>();
    if (change.IsRunning())
        change.FadeIn(scene);
    else
        change.FadeInOut(scene);
}

SceneName CurrentScene(const engine::Actor& actor) { return SceneName(actor.GetStage().CurrentScene().Number()); }

}  // namespace ui
