#include "net/user_name.h"

#include "data/platform.h"
#include "data/save_data.h"
#include "engine/version.h"
#include "net/post.h"

namespace net {

void ChengeUserNameCall(engine::Actor& owner, std::string_view newName, std::function<void()> success,
                        std::function<void()> failure) {
    const data::SaveData saved(*owner.GetStage().preferences);
    Post(owner, api::TVGetsureiKai::UpdateUserName,
         {{"generateId", saved.generateId.Get()},
          {"name", newName},
          {"ver", engine::programVersion},
          {"platform", data::currentPlatform}},
         [success = std::move(success), failure = std::move(failure)](const auto& reply) {
             if (const auto& then = reply ? success : failure) then();
         });
}

}  // namespace net
