#include "net/user_name.h"

#include "data/platform.h"
#include "engine/version.h"
#include "net/player.h"
#include "net/post.h"

namespace net {

void ChengeUserNameCall(engine::Actor& owner, std::string_view newName, std::function<void()> success,
                        std::function<void()> failure) {
    Post(owner, api::TVGetsureiKai::UpdateUserName,
         {{"generateId", PlayerId(owner)},
          {"name", newName},
          {"ver", engine::programVersion},
          {"platform", data::currentPlatform}},
         [success = std::move(success), failure = std::move(failure)](const auto& reply) {
             if (const auto& then = reply ? success : failure) then();
         });
}

engine::Task<bool> ChangeUserName(engine::Actor& owner, std::string newName) {
    co_return co_await engine::Called<bool>(
        [&](auto done) { ChengeUserNameCall(owner, newName, [done] { done(true); }, [done] { done(false); }); });
}

}  // namespace net
