#pragma once

#include <list>
#include <map>

#include "engine/weak.h"
#include "server/hub/hub_room.h"
#include "wire/hub_calls.h"

namespace server {

// The match server, without its network: waiting rooms, friend rooms and running tables, in memory only. For one
// thread. Its time only passes in Step.
class Hub : public engine::Tracked {
public:
    Hub(HubAccounts& accounts, engine::Random dice, HubSettings chosen = {});

    // A player's stream. `send` must not call back into the hub.
    using StreamId = std::uint64_t;
    StreamId Open(HubRoom::Send send);
    void Receive(StreamId id, std::string_view message);
    void Close(StreamId id);

    void Step(double seconds);
    bool Idle() const { return streams.empty(); }  // nobody would notice long steps

    // What the online home is told, so that it offers the way back.
    enum class Whereabouts { Nowhere, Playing, ResultWaits };
    Whereabouts WhereIs(const std::string& generateId, int platform);
    const std::list<HubRoom>& Rooms() const { return rooms; }

    HubSettings settings;

private:
    struct Stream {
        HubRoom::Send send;
        std::string memberId;  // of its first join; it can speak for nobody else
        bool seated = false;   // it is the one that the member's room talks to
        int unanswered = 0;
    };
    struct Place {
        HubRoom* room = nullptr;
        HubRoom::Member* member = nullptr;
        explicit operator bool() const { return member; }
    };
    struct Request;

    template <class Call>
    void Serve(Request& request, wire::Reader& arguments);
    void Answer(Request& request, const wire::IRoomHub::Join& call);
    void Answer(Request& request, const wire::IRoomHub::FriendCreateOrJoin& call);
    void Answer(Request& request, const wire::IRoomHub::Comeback& call);
    void Answer(Request& request, const wire::IRoomHub::Leave& call);
    void Answer(Request& request, const wire::IRoomHub::Ready& call);
    void Answer(Request& request, const wire::IRoomHub::Act& call);
    void Answer(Request& request, const wire::IRoomHub::CheckAlive& call);

    // `choose` gives the room, or answers with a refusal and gives none.
    void Enter(Request& request, Entry entry, const std::function<HubRoom*()>& choose);
    HubRoom* WaitingRoom(const std::function<bool(const HubRoom&)>& fits);
    HubRoom& NewRoom(data::FriendGameSettingData rule, bool friendRoom);
    Place PlaceOf(const std::string& memberId);
    Place SeatOf(const Stream& stream, std::string_view roomId);
    void Connect(Request& request, Place place);
    void Release(Place place);
    void AskWhoLives();

    HubAccounts& accounts;
    engine::Random random;
    engine::Clock clock;
    std::map<StreamId, Stream> streams;
    std::list<HubRoom> rooms;
    std::uint64_t streamCount = 0, roomCount = 0;
    double checkedAt = 0;
};

}  // namespace server
