#include "online/match/online_match.h"

#include "engine/stage.h"
#include "net/balances.h"
#include "online/match/online_overlays.h"
#include "online/match/online_result.h"
#include "online/session.h"
#include "table/view/current_match.h"
#include "table/view/game.h"
#include "table/view/game_table.h"
#include "ui/dialog.h"
#include "ui/scenes.h"

namespace online {

using namespace engine;
using data::SceneName;

void SetOnlineMode(Stage& stage) {
    table::MatchState& match = stage.Shared<table::CurrentMatch>().state;
    match = table::MatchState();
    match.mode = data::MatchMode::Online;
}

void GoToOnlineTable(Stage& stage) {
    SetOnlineMode(stage);
    ui::GoTo(stage.Lasting(), SceneName::Game);
}

void OnlineMatch::OnCreated() {
    GetStage().Shared<Session>().hasLeftTable = false;
    manager.emplace(GetStage(), static_cast<Host&>(*this));
    GetObject().Add<OnlineOverlays>(*this, game.Table());
    result = &GetObject().Attach<OnlineResult>(game.Table());
    ChangeWays();
    game.Events().settlementStands.Subscribe(*this, [this](const table::Settlement&) { WarnOfWifi(); });
}

void OnlineMatch::OnDestroyed() {
    manager.reset();
    game.Match().mode = data::MatchMode::Normal;
    net::BalancesOf(*this).Forget(wire::RewardType::Coin);  // the stake and the result have changed them
    Room& room = GetStage().Shared<Room>();
    room.autoReconnecting = false;
    room.Shutdown();
}

void OnlineMatch::ChangeWays() {
    table::GameEvents& events = game.Events();
    events.homeWay.Subscribe(*this, [this](table::HomeWay& way) {
        const bool over = Hand() && Hand()->Shukyoku();
        way.title = "席を離れますか？";
        way.text = over ? "" : "対局はこのまま続きます。\n終局までは、オンラインから戻れます。";
        way.leave = "席を離れる";
        way.go = [this, go = std::move(way.go)] {
            GetStage().Shared<Session>().hasLeftTable = true;
            go();
        };
    });
    events.handEndWays.Subscribe(*this, [this](const table::HandResult& ended, table::Ways& ways) {
        const auto next = std::ranges::find(ways, "next", &table::Way::name);
        if (!ended.shukyoku && next != ways.end()) next->go = [this] { manager->OnlineNextKyokuWait(); };
    });
    events.settlementWays.Subscribe(*this, [this](table::Ways& ways) {
        ways.push_back(
            {"onlineHome", "オンラインへ戻る", ui::theme::primary, [this] { game.Leave(SceneName::OnlineHome); }});
    });
}

void OnlineMatch::WarnOfWifi() {
    const Session& session = GetStage().Shared<Session>();
    if (session.log.WifiDisconnectCount() < session.parameter.WifiDisconnectMax) return;
    GetStage().preferences->SetInt("wifiDisconnectWarningDialogViewedKey", 1);
    ui::TempDialog::Open(
        *this, "通信が不安定です",
        "対局中にWi-Fiとモバイル通信が\n何度も切り替わりました。\nどちらか一方での対局をおすすめします。");
}

table::MahjongManager* OnlineMatch::Hand() const { return game.Hand(); }

void OnlineMatch::Retry() {
    game.Retry([this] { manager.emplace(GetStage(), static_cast<Host&>(*this)); });
}

void OnlineMatch::Title() { game.Leave(SceneName::Title); }

void OnlineMatch::ShowResult(const wire::OnlineResultJson& j, const std::optional<wire::PiggyBankData>& piggyBank) {
    result->Show(j, piggyBank);
}

void OnlineMatch::NewBestScore(int before, int after) { result->SetBestScore(before, after); }

}  // namespace online
