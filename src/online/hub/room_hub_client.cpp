#include "online/hub/room_hub_client.h"

#include "engine/log.h"

namespace online {

std::shared_ptr<RoomHubClient> RoomHubClient::Connect(Channel& channel, wire::IRoomHubReceiver& receiver,
                                                      std::function<void()> disconnected) {
    const auto client = std::make_shared<RoomHubClient>();
    client->receiver = &receiver;
    client->disconnected = std::move(disconnected);
    client->stream = channel.Open({.received = [self = client.get()](const std::string& m) { self->Receive(m); },
                                   .ended = [self = client.get()] { self->Dispose(); }});
    return client;
}

void RoomHubClient::Send(const std::string& message) {
    if (!stream) throw HubError(HubError::Cancelled, "the stream to the hub has been disposed of");
    stream->Send(message);
}

engine::Task<std::string> RoomHubClient::Exchange(int methodId, std::string message) {
    Send(message);
    Answer answer = co_await engine::Called<Answer>([&](auto done) { waiting[++messageId] = {methodId, done}; });
    if (answer.error) throw *answer.error;
    co_return std::move(answer.value);
}

void RoomHubClient::Dispose() {
    if (!stream) return;
    const auto keep = shared_from_this();  // whoever hears of it may let go of this client
    stream.reset();
    disconnected();
    for (const auto& [id, call] : std::exchange(waiting, {}))
        call.done({"", HubError(HubError::Cancelled, "the stream to the hub has ended")});
}

void RoomHubClient::Receive(const std::string& message) {
    const auto keep = shared_from_this();
    engine::Guarded("A message of the hub was dropped", [&] {
        wire::Reader reader(message);
        const std::size_t parts = reader.Array();
        if (parts == 3 || parts == 4)
            OnResponseEvent(reader, parts == 4);
        else
            OnBroadcastEvent(reader);
    });
}

void RoomHubClient::OnResponseEvent(wire::Reader& reader, bool refused) {
    const auto call = waiting.extract(reader.Int32());
    if (!call) return;
    Answer answer;
    try {
        const int number = reader.Int32();
        if (refused) {
            wire::Text detail, message;
            wire::Read(reader, detail);
            wire::Read(reader, message);
            answer.error.emplace(number, message.empty() ? detail : detail + ": " + message);
        } else if (number != call.mapped().methodId) {
            answer.error.emplace(HubError::Internal, "the reply belongs to another method");
        } else {
            answer.value = reader.Rest();
        }
    } catch (const wire::Malformed& error) {
        answer.error.emplace(HubError::Internal, error.what());
    }
    call.mapped().done(std::move(answer));
}

void RoomHubClient::OnBroadcastEvent(wire::Reader& reader) {
    using Receiver = wire::IRoomHubReceiver;
    const auto payload = [&reader](auto record) {
        wire::Read(reader, record);
        return record;
    };
    switch (reader.Int32()) {
        case Receiver::OnJoinId: return receiver->OnJoin(OrEmpty(payload(std::optional<wire::JoinResponse>())));
        case Receiver::OnActId: return receiver->OnAct(OrEmpty(payload(std::optional<wire::ActResponse>())));
        case Receiver::OnResultId: return receiver->OnResult(payload(wire::ResultResponse()));
        case Receiver::OnCheckAliveId: return receiver->OnCheckAlive();
        default: return;
    }
}

}  // namespace online
