#include "economy/pass/plug.h"

#include "economy/pass/manager.h"
#include "economy/pass/offers.h"
#include "economy/pass/ranking.h"
#include "engine/stage.h"
#include "online/home/home.h"
#include "online/ranking/ranking_plugs.h"

namespace economy {
namespace {

using online::Home;

BattlePassManager& ManagerOf(Home& home) { return *home.GetObject().Get<BattlePassManager>(); }

void PlugIntoHome(online::HomePlugs& plugs, HeldPass& held) {
    plugs.opened.Subscribe(held, [](Home& home) {
        home.GetObject().Attach<BattlePassManager>(home);
        home.GetObject().Attach<BattlePassRanking>();
    });
    plugs.setUpPass = [](Home& home, bool restore, online::HomePlugs::Done done) {
        using enum BattlePassManager::SendType;
        ManagerOf(home).SetUp(restore ? Restore : Start, false, std::move(done));
    };
    plugs.battlePassGaugeCheck.Subscribe(
        held, [](Home& home) { home.InTurn([&home] { ManagerOf(home).BattlePassGaugeCheck(); }); });
    plugs.battlePassInductionCheck.Subscribe(held, [](Home& home) { ManagerOf(home).BattlePassInductionCheck(); });
    plugs.isPaid = [&held] { return held.IsPaid(); };
    plugs.dropEndedPass = [&held] {
        if (!held.IsActive() || held.BattlePassJson->RestTime(held.GetClock().Uptime()) > 0) return false;
        held.BattlePassJson.reset();
        return true;
    };
    // A season that ended while he was elsewhere is simply replaced by the load that follows.
    plugs.opened.Subscribe(held, [&plugs](Home&) { plugs.dropEndedPass(); });
}

void PlugIntoShop(ShopPlugs& plugs, HeldPass& held) {
    plugs.passState = [&held]() -> std::optional<PassState> {
        if (!held.BattlePassJson) return {};
        return PassState{held.IsActive(), held.IsPaid()};
    };
    plugs.addPassPanel = [](engine::Object& column, const ProductInfoQM&) { AddBattlePassShopNode(column); };
    plugs.openPassOffer = OpenBattlePassBuyDialog;
    plugs.openPassInduction = OpenBattlePassInduction;
}

}  // namespace

void PlugPass(engine::Stage& stage) {
    auto& held = stage.Shared<HeldPass>();
    PlugIntoHome(stage.Shared<online::HomePlugs>(), held);
    PlugIntoShop(stage.Shared<ShopPlugs>(), held);
    stage.Shared<online::RankingPlugs>().isPaid = [&held] { return held.IsPaid(); };
}

}  // namespace economy
