#pragma once

#include <string>

#include "data/match_kind.h"

namespace engine {
class Actor;
}

// A membership is held for one online game type. The server alone says who holds one.
namespace economy::VipUtil {

bool IsVip(const engine::Actor& by, data::GameType type);
bool IsAnyVip(const engine::Actor& by);
int VipBattlePassPointUpRate(const engine::Actor& by);  // per cent
void UpdateVipAdBanner(const engine::Actor& by);        // when the server has said anew who is a member

// All empty for a number that is no game type.
std::string GetVipName(data::GameType type);
std::string GetVipSprite(data::GameType type);  // 3 wide, 1 high
std::string GetVipLimitText(const engine::Actor& by, data::GameType type);

}  // namespace economy::VipUtil
