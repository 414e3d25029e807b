#include "online/matching/matchmaker.h"

#include <fmt/format.h>

#include "data/number_text.h"
#include "engine/stage.h"
#include "guide/support/defect_reports.h"
#include "net/balances.h"
#include "net/general.h"
#include "online/home/gate.h"
#include "online/home/home.h"
#include "online/home/play_cost.h"
#include "online/matching/matching_dialog.h"
#include "online/matching/table_start.h"
#include "online/matching/waiting_game.h"
#include "online/session.h"
#include "services/device.h"
#include "ui/load_effect.h"
#include "ui/main_manager.h"
#include "ui/notice_dialog.h"
#include "ui/scenes.h"

namespace online {

using namespace engine;
using GameMode = Room::GameMode;

Matchmaker::Matchmaker(Home& of)
    : home(of), session(of.GetStage().Shared<Session>()), room(of.GetStage().Shared<Room>()) {}

void Matchmaker::OnCreated() {
    room.joinSubject.Subscribe(*this, [this](const Room::JoinResult& result) { Joined(result); });
    room.comebackSubject.Subscribe(*this, [this](const wire::ComebackResult& result) { CameBack(result); });
    room.onJoinSubject.Subscribe(*this, [this](const wire::JoinResponse& news) { Start(SeatsChanged(news.Members)); });
    room.onActSubject.Subscribe(*this, [this](const wire::ActResponse& act) { Start(ForceStart(act.Members)); });
    room.disconnectedSubject.Subscribe(*this, [this](Room::DisconnectType type) {
        if (seated || type == Room::DisconnectType::Error) home.ErrorReturn();
    });
}

// --- What the player asks for

void Matchmaker::OnlinePlay(data::GameType type, int betIndex) {
    constexpr GameMode modes[] = {GameMode::TofuMode, GameMode::HanchanMode, GameMode::SanmaHanchanMode};
    if (!starting && !seeking) starting = Start(Guard(OnlinePlayAsync({.gameMode = modes[int(type)]}, betIndex)));
}

void Matchmaker::OnlinePlayFriend(const data::FriendGameSettingData& rule) {
    if (starting || seeking) return;
    starting = Start(Guard(OnlinePlayAsync({.gameMode = GameMode::FriendMode, .friendGameSettingData = rule}, 0)));
}

Routine Matchmaker::Guard(Routine steps) {
    try {
        co_await steps;
    } catch (...) {
        LogException("A match could not be started");
        home.ErrorReturn();
    }
}

Routine Matchmaker::OnlinePlayAsync(Room::Joining joining, int betIndex) {
    if (!room.SetGameMode(joining.gameMode)) co_return home.ErrorReturn();
    if (session.Restore()) co_return LogError("Restore = True");
    if (!co_await PassGate(*this)) co_return;
    if (!session.OnlineActive || !session.OnlineJsonData) co_return home.ErrorReturn();
    const std::optional<PlayCost> cost =
        CostOf(*session.OnlineJsonData, room.ConvertGameType(joining.gameMode), betIndex, GetClock().Uptime());
    if (!cost || RefusesBanned()) co_return;
    if (Room::IsNormalGame(joining.gameMode)) {
        const std::optional<int> coins = net::BalancesOf(*this).Get(wire::RewardType::Coin);
        if (coins && !cost->CanPay(*coins)) co_return TellOfTooFewCoins(cost->needCoin);
        GetStage().Shared<HomePlugs>().LastPlayUseCoin = cost->kind == PlayCost::Coins;
        joining.magnificationId = cost->magnificationId;
        joining.magnificationRate = cost->magnificationRate;
    }
    OpenMatchingDialog();
    const ui::Loading loading(*this);
    co_await room.SetUp();
    co_await room.RunJoin(std::move(joining));
}

bool Matchmaker::RefusesBanned() {
    const std::string device = GetStage().Shared<services::Device>().Identifier();
    const bool user = session.OnlineUserJson->onlineUserDto->ban > 0;
    if (!user && !std::ranges::count(GetStage().Shared<net::General>().Features().BanDeviceUniqueIdentifier, device))
        return false;
    GetStage().Shared<guide::DefectReports>().Send(user ? "BANユーザー" : "端末BANユーザー", device);
    OpenBanWarning(*this, BanType::Online);
    return true;
}

void Matchmaker::TellOfTooFewCoins(int needCoin) {
    GetStage().Shared<HomePlugs>().openShop(home);
    GetStage().Shared<ui::NoticeDialog>().SetUp(fmt::format("対局にはコインが{}枚必要です", data::Grouped(needCoin)),
                                                false);
}

void Matchmaker::OpenMatchingDialog() {
    seeking = true;
    matchingDialog = GetObject().Add<MatchingDialog>(room);
    matchingDialog->cancel.Subscribe(*this, [this] {
        if (seated) starting = Start(RunLeave());
    });
    matchingDialog->playMeanwhile.Subscribe(*this, [this] { MatchingGameWait(); });
}

bool Matchmaker::Resume() {
    if (!session.Restore() || !room.SetGameMode(std::nullopt)) return false;
    starting = Start(Guard(ComeBack()));
    return true;
}

Routine Matchmaker::ComeBack() {
    constexpr double AtMost = 15;
    Routines limit(GetClock());
    limit.Start(AfterReal(AtMost, [this] { home.ErrorReturn(); }));
    const ui::Loading loading(*this);
    GetStage().Shared<ui::NoticeDialog>().SetUp("途中の対局に戻っています…");
    co_await room.SetUp();
    co_await room.RunJoin({.comeback = true});
}

// If the hub has not let the player go, the table may have begun: a fresh visit finds out, and leads there.
Routine Matchmaker::RunLeave() {
    seeking = seated = false;
    const ui::Loading loading(*this);
    const bool left = co_await LeaveRoom(GetStage());
    if (matchingDialog) matchingDialog->Close();
    if (!left) ui::GoTo(*this, ui::SceneName::OnlineHome);
}

void Matchmaker::MatchingGameWait() {
    if (!seated || matchingEnd) return;
    seeking = seated = false;
    matchingEnd = true;
    GetStage().Shared<MatchingGameWaitController>().Begin(matchingDialog->SeatsTaken());
}

void Matchmaker::Abandon() {
    seeking = seated = false;
    EndRoutines();
    if (matchingDialog) matchingDialog->Close();
    room.Shutdown();
}

// --- What the hub says

void Matchmaker::Joined(const Room::JoinResult& result) {
    if (result.RoomMember.RoomId.empty()) {
        if (!result.friendGameSettingData) return home.ErrorReturn();
        Abandon();
        return friendRoomRefused.Send(!result.friendGameSettingData->create ? "部屋がありません"
                                      : result.Rule == wire::JoinResult::RoomExists
                                          ? "同じ名前とあいことばの\n部屋があります"
                                          : "作成に失敗しました");
    }
    session.SetCustamRule(result.Rule, result.CpuNum);
    seated = result.RoomMember.PlayerId != 0;
    if (seated) return;
    // The player has a running match in that room.
    seeking = false;
    if (matchingDialog) matchingDialog->Close();
    ui::SaveDataOf(*this).roomIdSave = result.RoomMember.RoomId;
    Start(OneFrameLater([this] { starting = Start(Guard(ComeBack())); }));
}

void Matchmaker::CameBack(const wire::ComebackResult& result) {
    if (matchingEnd) return;
    session.log.Add("ComeBack : OnlineHome");
    if (result.RoomMember.RoomId.empty()) {
        room.ContextDispose();
        Start(OneFrameLater([this] { resumeFailed.Send(); }));
        return;
    }
    session.SetCustamRule(result.Rule, result.CpuNum);
    matchingEnd = true;
    StartTable({result.RoomMember});
}

Routine Matchmaker::SeatsChanged(Members members) {
    co_await Until([this] { return room.GetGameMode() != GameMode::FriendMode || session.FriendActive() || !seeking; });
    if (!seeking || matchingEnd) co_return;
    matchingDialog->SetData(members);
    if (!IsTableFull(GetStage(), members)) co_return;
    EndMatching();
    co_await RealSeconds(MatchingEndWait);
    StartTable(members);
}

Routine Matchmaker::ForceStart(Members members) {
    co_await RealSeconds(MatchingEndWaitForce);
    if (!seeking) co_return;
    EndMatching();
    StartTable(members);
}

void Matchmaker::EndMatching() {
    if (std::exchange(matchingEnd, true)) return;
    matchingDialog->HideCancelButton();
    GameSetUp(GetStage());
}

void Matchmaker::StartTable(const Members& members) {
    if (!std::exchange(tableStarted, true)) GameStart(GetStage(), members);
}

}  // namespace online
