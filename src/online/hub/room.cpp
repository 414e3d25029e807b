// The life of the connection to the hub: which one, when it is made, when it is lost and how it ends.
#include "online/hub/room.h"

#include <fmt/format.h>

#include "data/log_words.h"
#include "engine/stage.h"
#include "net/configuration.h"
#include "online/session.h"
#include "ui/main_manager.h"

namespace online {

using namespace engine;

static const char* GetName(Channel::State state) {
    static constexpr const char* names[] = {"Idle", "Connecting", "Ready", "TransientFailure", "Shutdown"};
    return names[int(state)];
}

void Room::OnCreated() {
    session = &GetStage().Shared<Session>();
    dial = [&stage = GetStage()](const std::string& host) {
        const auto& configuration = stage.Shared<net::Configuration>();
        return DialHub(host, configuration.hubPort, configuration.hubAuthority, stage.mainQueue);
    };
    GetStage().quitting.Subscribe(*this, [this] {
        Log("OnApplicationQuit");
        Quit();
    });
    Start(EveryReal(1, [this] {
        WatchNetwork();
        WatchCheckAlive();
    }));
}

void Room::Log(const std::string& message) const {
    if (isQuit) return;
    data::Debug& debug = ui::StoreOf(*this).debug;
    if (debug.debugMode) debug.DebugLogPrint("MGLG " + message);
}

// --- Which hub

bool Room::SetGameMode(std::optional<GameMode> mode) {
    gameMode = mode;
    return !GetHost(mode).empty();
}

std::string Room::GetHost(std::optional<GameMode> mode) const {
    const std::optional<Season>& season = session->OnlineJsonData;
    if (!season) return "";
    int server = 0;
    if (session->Restore())
        server = season->server_no > 0 ? season->server_no : season->server_no_result;
    else if (mode == GameMode::FriendMode)
        server = season->friendServerNo;
    else if (const wire::MstRoomDto* room = mode ? season->GetNowRoom(ConvertGameType(*mode)) : nullptr)
        server = room->server_no;
    return server > 0 ? GetStage().Shared<net::Configuration>().url.RoomHub(server) : "";
}

data::GameType Room::ConvertGameType(GameMode mode) const {
    if (mode == GameMode::HanchanMode) return data::GameType::Hanchan;
    if (mode == GameMode::SanmaHanchanMode) return data::GameType::SanmaHanchan;
    if (mode != GameMode::TofuMode) Log("unknown type FriendMode");
    return data::GameType::Tonpu;
}

int Room::MemberMax() const {
    const auto& rule = session->CustamRule();
    return wire::PlayerCount(rule ? rule->IsSanma() : gameMode == GameMode::SanmaHanchanMode);
}

int Room::GetIndex(const std::vector<wire::RoomMember>& members) const {
    const auto own = std::ranges::find(members, roomMember.PlayerId, &wire::RoomMember::PlayerId);
    return own == members.end() ? -1 : int(own - members.begin());
}

// --- The connection

Routine Room::SetUp() {
    lastCheckAlive.reset();
    lastNetwork = reachability(GetHost(gameMode));
    return Connect();
}

Routine Room::Connect() {
    DropChannel();
    const std::string host = GetHost(gameMode);
    if (host.empty()) {
        Log("string.IsNullOrEmpty(hostUrl)");
        co_return;
    }
    hostUrl = host;
    channel = dial(host);
    Log(fmt::format("{}:{}", host, GetStage().Shared<net::Configuration>().hubPort));
    Log(GetName(channel->GetState(false)));
    const auto ready = [this] { return channel->GetState(true) == Channel::State::Ready; };
    const double limit = GetClock().Real() + ConnectAtMost;
    while (channel && !ready() && GetClock().Real() < limit) co_await NextFrame();
    Log(channel ? GetName(channel->GetState(false)) : "channel == null");
    if (channel && !ready()) channel.reset();  // the join that follows fails at once
}

void Room::Create() {
    roomMember = wire::RoomMember::Create();
    client = nullptr;
    if (!channel) throw HubError(HubError::Cancelled, "no connection to the hub");
    client = RoomHubClient::Connect(*channel, *this, [this] { StreamEnded(); });
    Log("Create " + ui::SaveDataOf(*this).userName.Get());
}

void Room::ContextDispose() {
    if (!client || client->Disposed()) return;
    Log("Dispose Context");
    client->Dispose();
}

void Room::DropChannel() {
    lastCheckAlive.reset();
    std::unique_ptr<Channel> dropped = std::move(channel);
    ContextDispose();
    if (dropped && !isQuit && session->parameter.ShutdownType == 0) Start(ShutdownRequest(std::move(dropped)));
}

// A connection is only closed once it has stood for a while, so that the hub hears of the stream's end.
Routine Room::ShutdownRequest(std::unique_ptr<Channel> handedOff) {
    constexpr int waitMax = 5;
    for (int polls = 0;; co_await RealSeconds(1)) {
        const Channel::State state = handedOff->GetState(true);
        if (state == Channel::State::Shutdown) co_return;
        polls = state == Channel::State::Ready ? polls + 1 : 0;
        if (polls == waitMax) break;
    }
    Log("ShutdownEnd");
}

void Room::Shutdown() {
    wish++;
    reconnecting.Stop();
    lastNetwork.reset();
    DropChannel();
}

void Room::Quit() {
    isQuit = true;
    EndRoutines();
    Shutdown();
}

// --- Losing it

// A moment later: by then, code that ended the stream on purpose has finished.
void Room::StreamEnded() {
    Log("Reconnect from WaitForDisconnect");
    if (reconnecting || isQuit) return;
    GetStage().mainQueue->Post([self = Weak(this)] {
        if (self) self->Reconnect();
    });
}

void Room::WatchNetwork() {
    if (!lastNetwork) return;
    const NetworkReachability now = Network(), before = *std::exchange(lastNetwork, now);
    if (now == before) return;
    networkChengeSubject.Send(before, now);
    if (before != NetworkReachability::NotReachable) Reconnect();
}

void Room::Reconnect() {
    if (reconnecting || isQuit) return;
    disconnectedSubject.Send(DisconnectType::Reconnect);
    if (autoReconnecting) reconnecting = Start(ComeBack());
}

Routine Room::ComeBack() {
    co_await NextFrame();  // until it is known to run, the stream that it ends would start another
    co_await Connect();
    co_await RunJoin({.comeback = true});
    reconnectedSubject.Send();
}

void Room::ReconnectAutomatically() {
    autoReconnecting = true;
    if (client && client->Disposed()) Reconnect();
}

void Room::ForceReconnect(const std::string& info) {
    if (ui::SaveDataOf(*this).roomIdSave.Get().empty()) return;
    const double now = GetClock().Real(), elapsed = now - lastForceReconnectTime.value_or(-1);

    session->log.Add(fmt::format("Try ForceReconnect info:{} {} {:.2f} {} {}", info, data::LogWord(autoReconnecting),
                                 elapsed, data::LogWord(reconnecting.Running()), data::LogWord(bool(client))));
    const bool tooSoon = lastForceReconnectTime && elapsed <= session->parameter.ForceReconnectIntervalTime;
    if (!autoReconnecting || tooSoon || reconnecting || !client) return;
    session->log.Add("ForceReconnect info:" + info);
    lastForceReconnectTime = now;
    Reconnect();
}

std::optional<data::DateTime> Room::LastCheckAliveDate() const {
    if (!lastCheckAlive) return {};
    return data::ToDateTime(GetClock().Now() - std::chrono::seconds(std::lround(GetClock().Real() - *lastCheckAlive)));
}

void Room::WatchCheckAlive() {
    const float limit = session->parameter.FRCheckAlive;
    if (IsConnectEnd() && lastCheckAlive && limit > 0 && GetClock().Real() - *lastCheckAlive > limit)
        disconnectedSubject.Send(DisconnectType::CheckAliveDelay);
}

}  // namespace online
