#pragma once

#include <functional>
#include <memory>

#include "data/date_time.h"
#include "data/friend_rule.h"
#include "engine/clock.h"
#include "engine/random.h"
#include "server/hub/chair.h"
#include "server/hub/hub_accounts.h"

namespace server {

class Referee;

// In seconds.
struct HubSettings {
    double fillAfter = 10;       // from the last arrival until computer players fill a ranked table
    double fetchAtMost = 8;      // a dealt hand waits for those who have not asked for it
    double keepResult = 86'400;  // for a player who was away at the end
};

// One table from its first guest to its result: who sits there, and what each of them is told.
class HubRoom {
public:
    using Send = std::function<void(std::string message)>;

    struct Member {
        std::string id;  // empty for a computer player; no other member ever sees it
        Entry entry;
        bool beginner = false;
        wire::RoomMember record;
        Send send;             // empty while there is no stream
        bool atTable = false;  // this stream has asked for the table: it has left the online home
        bool fetched = false;  // this stream has the start data of the running hand
        std::unique_ptr<Chair> chair;
        std::optional<HubAccounts::Outcome> outcome;  // once it is booked
    };
    struct Surroundings {
        const engine::Clock& clock;
        const HubSettings& settings;
        HubAccounts& accounts;
    };

    HubRoom(Surroundings around, std::string id, data::FriendGameSettingData rule, bool friendRoom,
            engine::Random dice);
    ~HubRoom();

    const std::string& Id() const { return id; }
    const data::FriendGameSettingData& Rule() const { return rule; }
    bool IsFriendRoom() const { return friendRoom; }
    bool Waiting() const { return phase == Phase::Waiting; }
    bool Finished() const { return phase == Phase::Finished; }
    bool Deserted() const;  // it can go
    const Referee* GetReferee() const { return referee.get(); }

    Member* Find(const std::string& memberId);
    bool SeatsUnderAnotherId(const std::string& generateId, const std::string& memberId) const;
    wire::JoinResult Welcome(const Member& member) const;

    // The waiting room.
    Member& Seat(std::string memberId, Entry entry, const HubAccounts::Profile& profile);
    void Release(Member& member);  // also from a finished match, after which the player has gone on to another
    void TellMembers();            // after a change; a full table begins

    // The match.
    void Connect(Member& member, Send send);  // a stream in the place of the last one; none: that has ended
    void SetConnectType(Member& member, wire::ConnectType type);
    wire::KyokuInit StartData(Member& member);
    void TellResult(const Member& member) const;  // of the match, or how long that of a hand still stands
    bool Act(Member& member, std::string_view command);

    void Step(double seconds);

private:
    enum class Phase { Waiting, Dealt, Playing, BetweenHands, Finished };
    void Enter(Phase next);
    double InPhase() const { return around.clock.Real() - phaseSince; }
    int Seats() const { return wire::PlayerCount(rule.IsSanma()); }
    wire::LifeTimeSetting Times() const;
    Member& Add(wire::RoomMember record);
    void AddComputers();
    void SetComputerLevel();
    wire::List<wire::RoomMember> Records() const;
    void Begin();
    void Play(double seconds);
    void Broadcast();
    void EndHand();
    bool BookResults();
    void NextHand();

    Surroundings around;
    std::string id;
    data::FriendGameSettingData rule;
    bool friendRoom;
    engine::Random dice;
    std::vector<std::unique_ptr<Member>> members;  // by PlayerId, which is the order of the seats
    std::unique_ptr<Referee> referee;
    Phase phase = Phase::Waiting;
    double phaseSince = 0;
    std::size_t broadcastActions = 0;
    double broadcastAt = 0;
    double bookAgainAt = 0;
    std::vector<std::pair<bool, wire::ConnectType>> broadcastStates;
};

}  // namespace server
