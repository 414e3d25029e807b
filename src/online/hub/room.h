#pragma once

#include <functional>
#include <memory>
#include <optional>

#include "data/friend_rule.h"
#include "engine/object.h"
#include "engine/signal.h"
#include "online/hub/room_hub_client.h"
#include "online/online_log.h"

namespace online {

class Session;

// The game's side of the hub: stage.Shared<Room>(). The way to a table:
//     if (!room.SetGameMode(mode)) ...          // no hub is known for it
//     co_await room.SetUp();
//     co_await room.RunJoin({.gameMode = mode});
// What the hub says arrives through the subjects, on the main thread and in the order in which it was said.
class Room : public engine::Component, private wire::IRoomHubReceiver {
public:
    enum class GameMode { TofuMode, HanchanMode, FriendMode, SanmaHanchanMode };
    enum class DisconnectType {
        Reconnect,        // the stream has ended, also by our own doing, or the network has changed
        CheckAliveFalse,  // the hub no longer knows us
        Error,            // the last try to join has failed
        CheckAliveDelay,  // every second while the hub is silent
    };
    struct Joining {
        bool comeback = false;  // into the running match; the rest does not matter then
        GameMode gameMode = GameMode::TofuMode;
        std::optional<data::FriendGameSettingData> friendGameSettingData{};
        int magnificationId = 0, magnificationRate = 0;
    };
    struct JoinResult : wire::JoinResult {
        std::optional<data::FriendGameSettingData> friendGameSettingData;  // as it was asked for
    };

    // What it is built on. By default the configured hub, and a network that never changes; the program sets its own.
    std::function<std::unique_ptr<Channel>(const std::string& host)> dial;
    std::function<NetworkReachability(const std::string& host)> reachability = [](const std::string&) {
        return NetworkReachability::LocalNetwork;
    };
    NetworkReachability Network() const { return reachability(hostUrl); }

    // --- The game that is sought or played.
    bool SetGameMode(std::optional<GameMode> mode);  // false: no hub is known for it
    std::optional<GameMode> GetGameMode() const { return gameMode; }
    std::string GetHost(std::optional<GameMode> mode) const;  // that of a running match goes first; empty if none
    const std::string& HostUrl() const { return hostUrl; }
    static bool IsNormalGame(GameMode mode) { return mode != GameMode::FriendMode; }
    data::GameType ConvertGameType(GameMode mode) const;
    int MemberMax() const;  // the seats of that table

    // --- The player in the room.
    const wire::RoomMember& Member() const { return roomMember; }
    bool IsConnectEnd() const { return !roomMember.RoomId.empty(); }
    int GetIndex(const std::vector<wire::RoomMember>& members) const;  // the player's place among them, or -1

    // --- Calls. Those that wait are part of the caller's routine, and end with it.
    engine::Routine SetUp();                   // connects, for ten seconds at most
    engine::Routine RunJoin(Joining joining);  // never throws: after its last try it reports Error
    engine::Routine RunLeave();                // throws if the hub does not answer; the stream ends in any case
    void Ready(bool requestInit);
    void Act(const std::string& sendData);
    void ContextDispose();  // ends the stream
    void Shutdown();        // and the connection, a join that is under way, and the watch of the network

    // --- A lost stream.
    bool autoReconnecting = false;                 // else it is only reported
    void ForceReconnect(const std::string& info);  // at most every twenty seconds, and only in a match
    void ReconnectAutomatically();                 // from now on, and at once if the stream has gone already
    std::optional<data::DateTime> LastCheckAliveDate() const;

    engine::Subject<JoinResult> joinSubject;
    engine::Subject<wire::ComebackResult> comebackSubject;
    engine::Subject<wire::JoinResponse> onJoinSubject;
    engine::Subject<wire::KyokuInit> readySubject;
    engine::Subject<wire::ActResponse> onActSubject;
    engine::Subject<wire::ResultResponse> onResultSubject;
    engine::Subject<DisconnectType> disconnectedSubject;
    engine::Subject<> reconnectedSubject;  // after every automatic comeback, a failed one too
    engine::Subject<NetworkReachability, NetworkReachability> networkChengeSubject;  // before, after

protected:
    void OnCreated() override;
    void OnDestroyed() override { Quit(); }

private:
    static constexpr double ConnectAtMost = 10;  // seconds, and as many for the answer to a join

    void OnJoin(const wire::JoinResponse& jr) override;
    void OnAct(const wire::ActResponse& ar) override;
    void OnResult(const wire::ResultResponse& rr) override;
    void OnCheckAlive() override;

    engine::Routine Connect();
    void DropChannel();
    engine::Routine ShutdownRequest(std::unique_ptr<Channel> handedOff);
    void Create();
    void StreamEnded();
    void Quit();

    engine::Routine TryJoin(const Joining& joining);
    engine::Task<wire::JoinResult> AskToJoin(const Joining& joining);
    template <class Call>
    engine::Task<typename Call::Reply> Ask(Call call);
    template <class Call>
    engine::Routine Tell(Call call, std::function<void(const typename Call::Reply&)> replied = {});

    void Reconnect();
    engine::Routine ComeBack();
    void WatchNetwork();
    void WatchCheckAlive();
    void Log(const std::string& message) const;

    Session* session = nullptr;
    std::optional<GameMode> gameMode;
    std::string hostUrl;
    std::unique_ptr<Channel> channel;
    std::shared_ptr<RoomHubClient> client;
    wire::RoomMember roomMember = wire::RoomMember::Create();
    int wish = 0;  // counts how often the player has turned away: a join of an earlier count tries no more
    engine::Started reconnecting;
    std::optional<NetworkReachability> lastNetwork;  // none while it is not watched
    std::optional<double> lastCheckAlive;
    std::optional<double> lastForceReconnectTime;
    bool isQuit = false;
};

}  // namespace online
