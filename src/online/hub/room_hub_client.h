#pragma once

#include <map>
#include <stdexcept>

#include "engine/routine.h"
#include "online/hub/channel.h"
#include "wire/hub_calls.h"

namespace online {

// A call that the hub has refused, or whose stream has ended. The status is gRPC's.
struct HubError : std::runtime_error {
    static constexpr int Cancelled = 1, Internal = 13;
    HubError(int code, const std::string& what) : std::runtime_error(what), status(code) {}
    int status;
};

// One stream to the hub: sends calls, matches their replies and hands broadcasts on, all in the order of their
// arrival. No call has a time limit. It is never used for a second stream.
class RoomHubClient : public std::enable_shared_from_this<RoomHubClient> {
public:
    // `disconnected` is called once, when the stream has ended or is disposed of; not when the client is destroyed.
    static std::shared_ptr<RoomHubClient> Connect(Channel& channel, wire::IRoomHubReceiver& receiver,
                                                  std::function<void()> disconnected);

    // Throws HubError, or wire::Malformed for a reply that cannot be read.
    template <class Call>
    engine::Task<typename Call::Reply> Ask(Call call) {
        const std::string bytes = co_await Exchange(Call::id, wire::HubMessage(messageId + 1, Call::id, call));
        wire::Reader reader(bytes);
        typename Call::Reply reply{};
        wire::Read(reader, reply);
        co_return reply;
    }
    template <class Call>
    void FireAndForget(const Call& call) {
        Send(wire::HubMessage(Call::id, call));
    }

    void Dispose();  // the calls that still wait fail
    bool Disposed() const { return !stream; }

private:
    struct Answer {
        std::string value;
        std::optional<HubError> error{};
    };
    struct Pending {
        int methodId;
        std::function<void(Answer)> done;
    };
    engine::Task<std::string> Exchange(int methodId, std::string message);
    void Send(const std::string& message);
    void Receive(const std::string& message);
    void OnResponseEvent(wire::Reader& reader, bool refused);
    void OnBroadcastEvent(wire::Reader& reader);

    wire::IRoomHubReceiver* receiver = nullptr;
    std::function<void()> disconnected;
    std::unique_ptr<Stream> stream;
    std::map<int, Pending> waiting;
    int messageId = 0;
};

}  // namespace online
