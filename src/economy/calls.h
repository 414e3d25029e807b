#pragma once

#include "net/form.h"

namespace engine {
class Actor;
}

namespace economy {

inline constexpr const char* ConnectionFailed = "通信に失敗しました。";

// The fields of a call, after those that say who asks.
net::Form PlayerForm(const engine::Actor& by, const net::Form& more = {});    // "generate_id" and "ver"
net::Form PlatformForm(const engine::Actor& by, const net::Form& more = {});  // "generateId", "ver" and "platform"
net::Form RankingForm(const engine::Actor& by, int eventId, int type, const std::string& hanchan);

bool HasPlayerId(const engine::Actor& by);

}  // namespace economy
