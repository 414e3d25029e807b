// What the game says to the hub, and what it hears.
#include <fmt/format.h>

#include "data/platform.h"
#include "engine/version.h"
#include "net/player.h"
#include "online/hub/room.h"
#include "online/session.h"
#include "ui/main_manager.h"

namespace online {

using namespace engine;
namespace hub = wire::IRoomHub;

template <class Call>
Task<typename Call::Reply> Room::Ask(Call call) {
    if (!client) throw HubError(HubError::Cancelled, "no stream to the hub");
    call.generateId = net::PlayerId(*this);
    call.platform = int(data::currentPlatform);
    if constexpr (requires { call.ver; }) call.ver = programVersion;
    if constexpr (requires { call.roomId; }) call.roomId = roomMember.RoomId;
    co_return co_await client->Ask(std::move(call));
}

// Nobody waits for it: a line that loses it is noticed by the watches.
template <class Call>
Routine Room::Tell(Call call, std::function<void(const typename Call::Reply&)> replied) {
    try {
        const auto reply = co_await Ask(std::move(call));
        if (replied) replied(reply);
    } catch (const std::exception& error) {
        Log(error.what());
    }
}

// --- Joining and leaving

Routine Room::RunJoin(Joining joining) {
    const int wanted = wish;
    for (int tryCount = 0; wanted == wish; tryCount++) {
        try {
            co_return co_await TryJoin(joining);
        } catch (const std::exception& error) {
            if (wanted != wish) co_return;
            session->log.Add(fmt::format("RunJoin tryCount = {}", tryCount));
            session->log.Add(error.what(), 3);
        }
        if (tryCount >= session->parameter.RunJoinRetryMax) co_return disconnectedSubject.Send(DisconnectType::Error);
        co_await Connect();
    }
}

Routine Room::TryJoin(const Joining& joining) {
    ContextDispose();
    Create();
    Routines limit(GetClock());
    limit.Start(AfterReal(ConnectAtMost, [stream = client] { stream->Dispose(); }));
    const wire::JoinResult reply = co_await AskToJoin(joining);
    limit.End();
    roomMember = reply.RoomMember;
    const std::string member = fmt::format("{} PlayerId {}", std::string(roomMember.Name), roomMember.PlayerId);
    if (joining.comeback) {
        Log("ComebackSuccess\n" + member);
        comebackSubject.Send(reply);
    } else {
        Log("JoinSuccess\n" + member);
        Log("user.roomMember.RoomId = " + roomMember.RoomId);
        joinSubject.Send({reply, joining.friendGameSettingData});
    }
}

Task<wire::JoinResult> Room::AskToJoin(const Joining& joining) {
    if (joining.comeback) return Ask(hub::Comeback());
    const std::string name = ui::SaveDataOf(*this).userName;
    if (IsNormalGame(joining.gameMode)) {
        const data::GameType type = ConvertGameType(joining.gameMode);
        return Ask(hub::Join{.eventId = session->EventId(type),
                             .name = name,
                             .hanchan = int(type),
                             .magnificationId = joining.magnificationId,
                             .magnificationRate = joining.magnificationRate});
    }
    const auto rule = joining.friendGameSettingData.value_or(data::FriendGameSettingData());
    return Ask(hub::FriendCreateOrJoin{.eventId = session->EventId(rule.GetGameType()),
                                       .name = name,
                                       .hanchan = int(rule.GetGameType()),
                                       .isCreate = rule.create,
                                       .roomName = rule.roomName,
                                       .password = rule.passWord,
                                       .rule = joining.friendGameSettingData ? rule.GetStringFormat() : "",
                                       .cpuNum = rule.cpuCount,
                                       .timeRule = rule.timeRule});
}

Routine Room::RunLeave() {
    wish++;
    try {
        if (co_await Ask(hub::Leave())) {
            roomMember = wire::RoomMember::Create();
            ui::SaveDataOf(*this).roomIdSave = "";
            session->ResetCustamRule();
        }
    } catch (...) {
        ContextDispose();
        throw;
    }
    ContextDispose();
}

// --- At the table

void Room::Ready(bool requestInit) {
    Start(Tell(hub::Ready{.requestInit = requestInit}, [this, requestInit](const std::optional<wire::KyokuInit>& init) {
        if (init && requestInit) readySubject.Send(*init);
    }));
}

void Room::Act(const std::string& sendData) { Start(Tell(hub::Act{.command = sendData})); }

void Room::OnJoin(const wire::JoinResponse& jr) {
    if (!jr.Members.IsNull()) onJoinSubject.Send(jr);
}

void Room::OnAct(const wire::ActResponse& ar) {
    if (!ar.Members.IsNull()) onActSubject.Send(ar);
}

void Room::OnResult(const wire::ResultResponse& rr) {
    Log(rr.Result);
    onResultSubject.Send(rr);
}

void Room::OnCheckAlive() {
    Start(Tell(hub::CheckAlive(), [this](bool alive) {
        Log(alive ? "CheckAlive = true" : "CheckAlive = false");
        lastCheckAlive = GetClock().Real();
        if (!alive) disconnectedSubject.Send(DisconnectType::CheckAliveFalse);
    }));
}

}  // namespace online
