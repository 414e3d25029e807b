#include "net/player.h"

#include "data/platform.h"
#include "data/save_data.h"
#include "engine/version.h"
#include "net/account.h"
#include "net/post.h"

namespace net {

using engine::Actor;
using engine::programVersion;

static Form Joined(Form form, const Form& more) {
    form.insert(form.end(), more.begin(), more.end());
    return form;
}

std::string PlayerId(const Actor& by) { return data::SaveData(*by.GetStage().preferences).generateId; }

engine::Task<bool> IsRegistered(const Actor& by) {
    if (!HasPlayerId(by)) co_await by.GetStage().Shared<Account>().question.Answer();
    co_return HasPlayerId(by);
}

Form PlayerForm(const Actor& by, const Form& more) {
    return Joined({{"generate_id", PlayerId(by)}, {"ver", programVersion}}, more);
}

Form PlatformForm(const Actor& by, const Form& more) {
    return Joined({{"generateId", PlayerId(by)}, {"ver", programVersion}, {"platform", data::currentPlatform}}, more);
}

void ReportError(const Actor& by, FrontError type, std::string_view error) {
    Tell(by.GetStage(), api::History::InsertFrontErrorHistory,
         {{"generateId", PlayerId(by)}, {"ver", programVersion}, {"type", type}, {"error", error}});
}

}  // namespace net
