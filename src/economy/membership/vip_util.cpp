#include "economy/membership/vip_util.h"

#include <algorithm>

#include "engine/stage.h"
#include "net/general.h"
#include "online/session.h"
#include "ui/orientation.h"
#include "ui/sprite_manager.h"

namespace economy::VipUtil {

using data::GameType;

bool IsVip(const engine::Actor& by, GameType type) {
    const auto& season = online::HeldSeason(by);
    if (!season) return !GetVipLimitText(by, type).empty();
    return season->Get(type) && season->Get(type)->vip > 0;
}

bool IsAnyVip(const engine::Actor& by) {
    return std::ranges::any_of(online::AllGameTypes, [&by](GameType type) { return IsVip(by, type); });
}

int VipBattlePassPointUpRate(const engine::Actor& by) {
    return by.GetStage().Shared<net::General>().Features().VipBattlePassPointUpRate;
}

void UpdateVipAdBanner(const engine::Actor& by) {
    by.GetStage().Shared<ui::DeviceOrientationDetector>().UpdateBanner();
}

std::string GetVipName(GameType type) {
    static constexpr const char* names[] = {"東風会員", "半荘会員", "三麻会員"};
    return std::size_t(type) < std::size(names) ? names[std::size_t(type)] : "";
}

std::string GetVipSprite(GameType type) {
    return ui::SpriteManager::GetText("logo_1_" + std::to_string(int(type) + 1));
}

std::string GetVipLimitText(const engine::Actor& by, GameType type) {
    const auto& user = by.GetStage().Shared<online::Session>().OnlineUserJson;
    if (!user || !user->onlineUserDto) return "";
    switch (type) {
        case GameType::Tonpu: return user->onlineUserDto->vip_tonpuu_datetime_s;
        case GameType::Hanchan: return user->onlineUserDto->vip_hanchan_datetime_s;
        case GameType::SanmaHanchan: return user->onlineUserDto->vip_sanma_datetime_s;
    }
    return "";
}

}  // namespace economy::VipUtil
