#include "ui/scenes.h"

#include "engine/scene_change.h"
#include "engine/stage.h"

namespace ui {

void GoTo(const engine::Actor& from, SceneName scene) {
    from.GetStage().Shared<engine::SceneChange>().FadeInOut(scene);
}

SceneName CurrentScene(const engine::Actor& actor) { return SceneName(actor.GetStage().CurrentScene().Number()); }

}  // namespace ui
