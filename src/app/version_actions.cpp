#include "app/version_actions.h"

#include <string>

#include "data/save_data.h"
#include "engine/version.h"

namespace app {

void RunVersionActions(data::SaveData& saved) {
    if (saved.lastVersionAction.Get().empty()) {
        saved.gameEffect = true;
        saved.gameEffectDefault = 1;
        saved.tapEffect = true;
        saved.tapEffectDefault = 1;
        saved.selectHaiMark = true;
        saved.selectHaiMarkDefault = 1;
        saved.tsumoGiriMark = true;
        saved.shantenDisplay = true;
    }
    saved.lastVersionAction = std::string(engine::programVersion);
}

}  // namespace app
