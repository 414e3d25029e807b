#pragma once

#include <functional>
#include <string_view>

#include "engine/object.h"
#include "wire/notices.h"

namespace net::FeedBackManager {

// Sends what a player has written. One of the two callbacks follows, unless the owner has gone.
void Send(engine::Actor& owner, std::string_view generateId, int type, std::string_view comment,
          std::string_view appVer, std::function<void(const wire::FeedBackJson&)> success = {},
          std::function<void()> failure = {});

}  // namespace net::FeedBackManager
