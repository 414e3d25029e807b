#include "ui/calm.h"

#include "engine/scene_change.h"
#include "engine/stage.h"
#include "ui/load_effect.h"
#include "ui/modal.h"

namespace ui {

using namespace engine;

Task<> Calm(const Actor& by) {
    constexpr double Moment = 1;  // second
    Stage& stage = by.GetStage();
    for (double since = stage.clock.Real(); stage.clock.Real() - since < Moment; co_await NextFrame())
        if (stage.PointerIsDown() || stage.Focus() || IsDialogOpen(by) || stage.Shared<LoadEffect>().IsShown() ||
            stage.Shared<SceneChange>().IsRunning())
            since = stage.clock.Real();
}

}  // namespace ui
