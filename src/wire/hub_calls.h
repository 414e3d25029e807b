#pragma once

#include "wire/codec.h"
#include "wire/hub_records.h"

// The messages of one stream to the hub, each an array:
//     call        [message id, method id, arguments]      without a reply  [method id, arguments]
//     reply       [message id, method id, value]          refusal          [message id, status, detail, message]
//     broadcast   [method id, payload]
namespace wire {

inline constexpr const char* HubPath = "/IRoomHub/Connect";

// FNV-1a
constexpr std::int32_t MethodId(std::string_view name) {
    std::uint32_t hash = 2166136261;
    for (const char letter : name) hash = (hash ^ std::uint8_t(letter)) * 16777619;
    return std::int32_t(hash);
}

std::string HubMessage(const auto&... parts) {
    Writer writer;
    writer.Array(sizeof...(parts));
    (Write(writer, parts), ...);
    return writer.Take();
}

// From the client: a call is the record of its arguments.
namespace IRoomHub {

struct Join {
    static constexpr std::int32_t id = MethodId("Join");
    using Reply = JoinResult;

    Text generateId;
    int platform = 0;
    Text ver;
    int eventId = 0;
    Text name;
    int hanchan = 0;  // the game type
    int magnificationId = 0;
    int magnificationRate = 0;

    void Keys(auto& keys) {
        keys(generateId, platform, ver, eventId, name, hanchan, magnificationId, magnificationRate);
    }
};

struct FriendCreateOrJoin {
    static constexpr std::int32_t id = MethodId("FriendCreateOrJoin");
    using Reply = JoinResult;

    Text generateId;
    int platform = 0;
    Text ver;
    int eventId = 0;
    Text name;
    int hanchan = 0;
    bool isCreate = false;
    Text roomName;
    Text password;
    Text rule;
    int cpuNum = 0;
    int timeRule = 0;

    void Keys(auto& keys) {
        keys(generateId, platform, ver, eventId, name, hanchan, isCreate, roomName, password, rule, cpuNum, timeRule);
    }
};

struct Comeback {
    static constexpr std::int32_t id = MethodId("Comeback");
    using Reply = ComebackResult;

    Text generateId;
    int platform = 0;
    Text ver;

    void Keys(auto& keys) { keys(generateId, platform, ver); }
};

struct Leave {
    static constexpr std::int32_t id = MethodId("Leave");
    using Reply = bool;

    Text roomId;
    Text generateId;
    int platform = 0;

    void Keys(auto& keys) { keys(roomId, generateId, platform); }
};

struct Ready {
    static constexpr std::int32_t id = MethodId("Ready");
    using Reply = std::optional<KyokuInit>;

    Text roomId;
    Text generateId;
    int platform = 0;
    bool requestInit = false;  // else the game only says that it has caught up

    void Keys(auto& keys) { keys(roomId, generateId, platform, requestInit); }
};

struct Act {
    static constexpr std::int32_t id = MethodId("Act");
    using Reply = bool;

    Text roomId;
    Text generateId;
    int platform = 0;
    Text command;  // an action; with "*" before it a discard that is only proposed

    void Keys(auto& keys) { keys(roomId, generateId, platform, command); }
};

struct CheckAlive {
    static constexpr std::int32_t id = MethodId("CheckAlive");
    using Reply = bool;

    Text generateId;
    int platform = 0;

    void Keys(auto& keys) { keys(generateId, platform); }
};

}  // namespace IRoomHub

// From the hub.
struct IRoomHubReceiver {
    static constexpr std::int32_t OnJoinId = MethodId("OnJoin"), OnActId = MethodId("OnAct"),
                                  OnResultId = MethodId("OnResult"), OnCheckAliveId = MethodId("OnCheckAlive");

    virtual ~IRoomHubReceiver() = default;
    virtual void OnJoin(const JoinResponse& jr) = 0;
    virtual void OnAct(const ActResponse& ar) = 0;
    virtual void OnResult(const ResultResponse& rr) = 0;
    virtual void OnCheckAlive() = 0;
};

// The hub's protocol also has these services beside the stream. Neither the game nor our hub uses them.
struct IGameCommand {
    virtual ~IGameCommand() = default;
    virtual bool Act(const IRoomHub::Act& call) = 0;
};
struct IGameStreaming {
    virtual ~IGameStreaming() = default;
    virtual std::optional<ActResponse> OnAct() = 0;  // the next one; none at the end of the stream
};
struct IResultStreaming {
    virtual ~IResultStreaming() = default;
    virtual std::optional<ResultResponse> OnResult() = 0;
};
struct IResultCommand {};
struct IRoomService : IGameCommand, IGameStreaming, IResultStreaming, IResultCommand {};

}  // namespace wire
