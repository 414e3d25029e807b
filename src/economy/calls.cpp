#include "economy/calls.h"

#include "data/platform.h"
#include "engine/version.h"
#include "ui/main_manager.h"

namespace economy {

static net::Form Joined(net::Form form, const net::Form& more) {
    form.insert(form.end(), more.begin(), more.end());
    return form;
}

net::Form PlayerForm(const engine::Actor& by, const net::Form& more) {
    return Joined({{"generate_id", ui::SaveDataOf(by).generateId.Get()}, {"ver", engine::programVersion}}, more);
}

net::Form RankingForm(const engine::Actor& by, int eventId, int type, const std::string& hanchan) {
    return {{"generateId", ui::SaveDataOf(by).generateId.Get()},
            {"eventId", eventId},
            {"type", type},
            {"ver", engine::programVersion},
            {"platform", data::currentPlatform},
            {"hanchan", hanchan}};
}

net::Form PlatformForm(const engine::Actor& by, const net::Form& more) {
    return Joined({{"generateId", ui::SaveDataOf(by).generateId.Get()},
                   {"ver", engine::programVersion},
                   {"platform", data::currentPlatform}},
                  more);
}

bool HasPlayerId(const engine::Actor& by) { return !ui::SaveDataOf(by).generateId.Get().empty(); }

}  // namespace economy
