#include "net/feed_back.h"

#include "engine/stage.h"
#include "engine/version.h"
#include "net/outbox.h"
#include "net/player.h"

namespace net::FeedBackManager {

engine::Task<bool> Send(engine::Stage& stage, int type, std::string comment) {
    auto& outbox = stage.Shared<Outbox>();
    outbox.Post(
        api::FeedBack::Send,
        {{"generate_id", PlayerId(outbox)}, {"type", type}, {"comment", comment}, {"app_ver", engine::programVersion}});
    if (stage.preferences->Flush()) co_return true;
    co_return co_await outbox.Deliver(api::FeedBack::Send);
}

}  // namespace net::FeedBackManager
