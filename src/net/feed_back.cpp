#include "net/feed_back.h"

#include "net/post.h"

namespace net::FeedBackManager {

void Send(engine::Actor& owner, std::string_view generateId, int type, std::string_view comment,
          std::string_view appVer, std::function<void(const wire::FeedBackJson&)> success,
          std::function<void()> failure) {
    const Form form = {{"generate_id", generateId}, {"type", type}, {"comment", comment}, {"app_ver", appVer}};
    Post(owner, api::FeedBack::Send, form, [success, failure](const auto& reply) {
        if (reply && success) success(*reply);
        if (!reply && failure) failure();
    });
}

}  // namespace net::FeedBackManager
