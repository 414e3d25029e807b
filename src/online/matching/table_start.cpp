#include "online/matching/table_start.h"

#include <algorithm>

#include "engine/stage.h"
#include "online/home/home.h"
#include "online/hub/room.h"
#include "online/match/online_match.h"
#include "online/matching/waiting_game.h"
#include "online/session.h"
#include "services/analytics.h"
#include "table/view/game.h"
#include "ui/main_manager.h"

namespace online {

using namespace engine;

int SeatsTaken(Stage& stage, const std::vector<wire::RoomMember>& members) {
    const auto humans = std::ranges::count_if(members, [](const wire::RoomMember& one) { return one.PlayerId >= 0; });
    return int(humans) + std::clamp(stage.Shared<Session>().CPUCount(), 0, wire::PlayerCount(false));
}

bool IsTableFull(Stage& stage, const std::vector<wire::RoomMember>& members) {
    return SeatsTaken(stage, members) >= stage.Shared<Room>().MemberMax();
}

void GameSetUp(Stage& stage) {
    using enum services::PlayEventType;
    const Room& room = stage.Shared<Room>();
    stage.Shared<Session>().log.Reset();
    if (!room.GetGameMode() || !Room::IsNormalGame(*room.GetGameMode())) return;
    const data::GameType type = room.ConvertGameType(*room.GetGameMode());
    data::Store& store = ui::StoreOf(room);
    stage.Shared<HomePlugs>().rankedMatchStarts.Send(store.saveData.dailyChallengeIsStarted);
    store.saveData.dailyChallengeIsStarted = true;
    store.saveData.dailyChallengeHoujuFlag = false;
    store.diary.AddGameCount(data::GameMode::FreeGame, data::ConvertFromGameType(type));
    auto& analytics = stage.Shared<services::Analytics>();
    analytics.SendPlayEvent(type == data::GameType::Tonpu ? PlayFreeTonpu : PlayFreeHanchan);
    analytics.SendPlayEvent(type == data::GameType::Tonpu ? DayFreeTonpu : DayFreeHanchan);
}

void GameStart(Stage& stage, const std::vector<wire::RoomMember>& members) {
    const Room& room = stage.Shared<Room>();
    std::string roomId = room.Member().RoomId;
    for (const wire::RoomMember& member : members)
        if (roomId.empty()) roomId = member.RoomId;
    ui::SaveDataOf(room).roomIdSave.Set(roomId, data::Commit::Synced);
    // A hand of the waiting game that ended during the fade would be booked as an online one.
    if (auto* game = stage.Scene().Get<table::Game>())
        game->Leave(data::SceneName::Game, [&stage] { SetOnlineMode(stage); });
    else
        GoToOnlineTable(stage);
}

Task<bool> LeaveRoom(Stage& stage) {
    constexpr double AtMost = 10;
    Room& room = stage.Shared<Room>();
    Routines limit(stage.clock);
    limit.Start(AfterReal(AtMost, [&room] { room.ContextDispose(); }));
    try {
        co_await room.RunLeave();
    } catch (const std::exception& error) {
        stage.Shared<Session>().log.Add(error.what());
    }
    co_return !room.IsConnectEnd();
}

void ForgetRoom(Stage& stage) {
    stage.Shared<MatchingGameWaitController>().End();
    Room& room = stage.Shared<Room>();
    room.autoReconnecting = false;
    room.Shutdown();
    stage.Shared<Session>().ResetCustamRule();
}

}  // namespace online
