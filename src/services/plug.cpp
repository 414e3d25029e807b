#include "services/plug.h"

#include "engine/stage.h"
#include "services/ads.h"
#include "services/ads/ad_manager.h"
#include "services/ads/interstitials.h"
#include "services/analytics.h"
#include "services/analytics/hits.h"
#include "services/analytics/install_referrer.h"
#include "services/prompts/incentive.h"
#include "services/prompts/prompter.h"
#include "table/view/current_match.h"
#include "table/view/game.h"
#include "ui/main_manager.h"
#include "ui/orientation.h"
#include "ui/shell.h"

namespace services {
namespace {

void JoinStart(ui::Shell& shell, engine::Stage& stage) {
    auto& list = stage.Shared<AdManager>();
    shell.starting.Subscribe(list, [&list] { list.StartNetworkA(); });
    shell.started.Subscribe(list, [&list] { list.Initialize(); });
    shell.accountArrived.Subscribe(shell, [&stage](const ui::Account& account) {
        stage.Shared<InstallReferrer>().Initialize(account.generateId);
        stage.Shared<Analytics>().LogIn(account);
    });
}

void JoinTitle(ui::Shell& shell, engine::Stage& stage) {
    shell.titleOpened.Subscribe(shell, [&stage](ui::Title&) {
        stage.Scene().Attach<ScreenHit>();
        stage.Shared<Incentive>().Load();
    });
    shell.titleLoading.Subscribe(shell, [&stage](ui::Title&) { stage.Scene().Attach<Prompter>().AtTitle(); });
}

void JoinGame(table::Game& game) {
    engine::Stage& stage = game.GetStage();
    const table::MatchState& match = game.Match();
    auto& prompter = game.GetObject().Attach<Prompter>();
    game.Events().handStarts.Subscribe(game, [&](table::MahjongManager&) {
        LogScreen(stage, GameScreenName(match));
        if (match.OnlineMode()) stage.Shared<Ads>().SetAdBanner(stage.IsPortrait(), false);
    });
    game.Events().handEnds.Subscribe(prompter, [&](const table::HandResult& result) {
        if (result.shukyoku && match.OnlyCPUMode()) prompter.LocalMatchEnded();
    });
    game.Events().settlementStands.Subscribe(prompter, [&](const table::Settlement& settlement) {
        prompter.SettlementStands(settlement.dialog, settlement.userRank, match.OnlyCPUMode());
    });
}

}  // namespace

void Plug(engine::Stage& stage) {
    auto& ads = stage.Shared<Ads>();
    auto& current = stage.Shared<table::CurrentMatch>();
    current.Services().interstitials = &ads.Interstitials();
    ui::StoreOf(ads).features.adverts = &ads.Interstitials();
    stage.Shared<ui::DeviceOrientationDetector>().setAdBanner = [there = engine::Weak(ads)](bool top, bool topRight) {
        if (there) there->SetAdBanner(top, topRight);
    };
    current.gameBuilt.Subscribe(ads, JoinGame);
    JoinStart(stage.Shared<ui::Shell>(), stage);
    JoinTitle(stage.Shared<ui::Shell>(), stage);
}

}  // namespace services
