#include "economy/plug.h"

#include "economy/membership/vip_util.h"
#include "economy/wallet.h"
#include "engine/stage.h"
#include "services/ads.h"

namespace economy {

void Plug(engine::Stage& stage) {
    auto& wallet = stage.Shared<Wallet>();
    stage.Shared<services::Ads>().isMember = [&wallet] { return VipUtil::IsAnyVip(wallet); };
}

}  // namespace economy
