#include "economy/pass/plug.h"

#include "economy/pass/manager.h"
#include "economy/pass/ranking.h"
#include "engine/stage.h"
#include "online/home/home.h"

namespace economy {
namespace {

using online::Home;

BattlePassManager& ManagerOf(Home& home) { return *home.GetObject().Get<BattlePassManager>(); }

}  // namespace

void PlugPass(engine::Stage& stage) {
    auto& held = stage.Shared<HeldPass>();
    auto& plugs = stage.Shared<online::HomePlugs>();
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
    // A season that ended while the player was elsewhere is simply replaced by the load that follows.
    plugs.opened.Subscribe(held, [&plugs](Home&) { plugs.dropEndedPass(); });
}

}  // namespace economy
