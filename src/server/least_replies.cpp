#include "server/feature.h"
#include "wire/notices.h"

// Functions that keep nothing: each answers the least that its callers accept.
namespace server {

Feature LeastReplies() {
    using namespace api;
    constexpr Caller Anyone = Caller::Anyone;
    return {.functions = {
                {User::UpdateDefaultSetting},
                {User::UpdateTutorialProgress},
                {InstallReferrer::Register},
                {FeedBack::Send},

                {History::InsertKyokuResultNewNew},
                {History::InsertFrontErrorHistory},

                {Ad::InsertAdvertisingId, Anyone},

                {Online::SetMailAddress},
            }};
}

}  // namespace server
