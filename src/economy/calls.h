#pragma once

#include "net/form.h"
#include "net/player.h"

namespace engine {
class Actor;
}

namespace economy {

inline constexpr const char* ConnectionFailed = "通信に失敗しました。";

using net::HasPlayerId;
using net::PlatformForm;
using net::PlayerForm;

net::Form RankingForm(const engine::Actor& by, int eventId, int type, const std::string& hanchan);

}  // namespace economy
