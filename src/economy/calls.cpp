#include "economy/calls.h"

#include "data/platform.h"
#include "engine/version.h"
#include "ui/main_manager.h"

namespace economy {

net::Form RankingForm(const engine::Actor& by, int eventId, int type, const std::string& hanchan) {
    return {{"generateId", ui::SaveDataOf(by).generateId.Get()},
            {"eventId", eventId},
            {"type", type},
            {"ver", engine::programVersion},
            {"platform", data::currentPlatform},
            {"hanchan", hanchan}};
}

}  // namespace economy
