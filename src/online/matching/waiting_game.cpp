#include "online/matching/waiting_game.h"

#include <fmt/format.h>

#include "engine/animation.h"
#include "engine/scene_change.h"
#include "engine/stage.h"
#include "online/home/gate.h"
#include "online/hub/room.h"
#include "online/matching/table_start.h"
#include "online/session.h"
#include "table/view/current_match.h"
#include "table/view/game.h"
#include "table/view/game_table.h"
#include "table/view/user_side.h"
#include "ui/dialog.h"
#include "ui/load_effect.h"
#include "ui/main_manager.h"
#include "ui/sound_manager.h"

namespace online {

using namespace engine;
using data::SceneName;
namespace theme = ui::theme;

namespace {

// Upright, where the time will be shown: the line above it is full of calls.
const Place searchPlace{Spot::At({0, 0}, 272, 605, 122, 24), Spot::At({0, 0}, 510, 298, 122, 24)};

Routine ShowStartEffect(Object& band, std::function<void()> finish) {
    co_await Tween(theme::eased, [&band](float t) { band.alpha = t; });
    co_await Seconds(1.4);
    co_await Tween(theme::eased, [&band](float t) { band.alpha = 1 - t; });
    band.Destroy();
    finish();
}

void PlayStartEffect(table::GameTable& table, std::function<void()> finish) {
    Column& all = table.Effects().Add<Column>(0, Align::Centre);
    Column& band = all.Add<Column>(
        StackStyle(theme::tight, Padding::Even(theme::wide), BoxStyle::Plain(theme::night.Faded(0.88f))));
    band.Add<Text>(theme::title, "CPU戦で腕ならし");
    band.Add<Text>(theme::body, "対戦相手が揃うと、オンラインの卓へ移ります");
    all.Start(ShowStartEffect(all, std::move(finish)));
}

}  // namespace

void MatchingGameWaitController::Begin(int seatsTakenSoFar) {
    End();
    seatsTaken = seatsTakenSoFar;
    Subscribe();
    data::Store& store = ui::StoreOf(*this);
    table::MatchState& match = GetStage().Shared<table::CurrentMatch>().state;
    table::DeleteRestartData(match, store);
    match.InitializeOnlineMatchingWait(store, GetStage().random);
    GetStage().Shared<SceneChange>().FadeIn(SceneName::Game);
}

void MatchingGameWaitController::End() {
    subscriptions.clear();
    EndRoutines();
    matchingEnd = returnFlag = false;
}

void MatchingGameWaitController::Subscribe() {
    Room& room = GetStage().Shared<Room>();
    subscriptions.push_back(room.onJoinSubject.Subscribe([this](const wire::JoinResponse& news) {
        if (Ignore()) return;
        seatsTaken = SeatsTaken(GetStage(), news.Members);
        if (IsTableFull(GetStage(), news.Members)) Start(HandOver(news.Members));
    }));
    subscriptions.push_back(room.joinSubject.Subscribe([this](const Room::JoinResult& result) {
        if (!result.RoomMember.RoomId.empty()) GetStage().Shared<Session>().SetCustamRule(result.Rule, result.CpuNum);
        if (result.RoomMember.RoomId.empty() || result.RoomMember.PlayerId == 0) Start(ErrorReturn());
    }));
    subscriptions.push_back(
        room.onActSubject.Subscribe([this](const wire::ActResponse& act) { Start(ForceStart(act.Members)); }));
    subscriptions.push_back(room.disconnectedSubject.Subscribe([this](Room::DisconnectType) { Start(ErrorReturn()); }));
}

void MatchingGameWaitController::Join(table::Game& built) {
    if (!built.Match().OnlineMatchingWaitMode()) return End();
    game = built;
    AddWays();
    built.Events().matchingWaitStarts = std::bind_front(PlayStartEffect, std::ref(built.Table()));
    Object& place = built.Table().Controls().Add("search", searchPlace);
    place.MoveToBack();
    Text& search = place.Add<Row>(StackStyle(0, Padding::Sides(theme::gap), theme::plate), Align::Centre)
                       .Add<Text>(theme::small.In(theme::gold).OneLine());
    seatsTaken.Subscribe(search, [&search, seats = GetStage().Shared<Room>().MemberMax()](int taken) {
        search.text = fmt::format("マッチング中 {}/{}", std::min(taken, seats), seats);
    });
}

void MatchingGameWaitController::AddWays() {
    const auto cancel = [this] { Start(MatchingWaitCancel()); };
    game->Events().homeWay.Subscribe(*game, [cancel](table::HomeWay& way) {
        way = {"マッチングをやめますか？", "この対局を終えて、\nオンライン画面に戻ります。", "待ち続ける", "やめる",
               cancel};
    });
    game->Events().settlementWays.Subscribe(*game, [cancel](table::Ways& ways) {
        ways.insert(ways.begin(), {"cancelMatching", "マッチングをやめる", theme::button, cancel, true});
    });
}

// A game that is on its way to the next one takes no other way out.
Routine MatchingGameWaitController::UntilGameRuns() const {
    co_await Until([this] { return game && !game->IsLeaving(); });
}

Routine MatchingGameWaitController::HandOver(Members members) {
    matchingEnd = true;
    GameSetUp(GetStage());
    co_await UntilGameRuns();
    ui::OpenMessage(*this, "対戦相手が揃いました", "オンラインの卓へ移ります。");
    ui::PlaySe(*this, ui::Sound::decide3);
    co_await RealSeconds(MatchingEndWait);
    co_await UntilGameRuns();
    GameStart(GetStage(), members);
}

Routine MatchingGameWaitController::ForceStart(Members members) {
    co_await RealSeconds(MatchingEndWaitForce);
    co_await UntilGameRuns();
    if (returnFlag) co_return;  // the stream has gone; the home finds the way back into the match
    if (!std::exchange(matchingEnd, true)) GameSetUp(GetStage());
    GameStart(GetStage(), members);
}

Routine MatchingGameWaitController::ErrorReturn() {
    if (Ignore()) co_return;
    returnFlag = true;
    co_await UntilGameRuns();
    ui::OpenMessage(*this, "", "通信に失敗しました。\nマッチングを中止します。");
    co_await RealSeconds(TimeToRead);
    co_await UntilGameRuns();
    game->Leave(SceneName::Title);
}

Routine MatchingGameWaitController::MatchingWaitCancel() {
    if (Ignore()) co_return;
    returnFlag = true;
    const ui::Loading loading(*this);
    co_await LeaveRoom(GetStage());
    co_await UntilGameRuns();
    game->Leave(SceneName::OnlineHome);
}

}  // namespace online
