#pragma once

#include "online/hub/room.h"

namespace online {

class Home;
class MatchingDialog;

// Brings the player from a button of the home to a table: through the gate, into a room, and on when that is full.
class Matchmaker : public engine::Component {
public:
    explicit Matchmaker(Home& of);

    void OnlinePlay(data::GameType type, int betIndex);
    void OnlinePlayFriend(const data::FriendGameSettingData& rule);
    bool Resume();   // goes back into a match that the hub still holds; false if it holds none
    void Abandon();  // whatever is under way, with its dialog and indicator

    bool MatchingEnd() const { return matchingEnd; }  // the player is on the way to a table

    engine::Subject<const char*> friendRoomRefused;  // why
    engine::Subject<> resumeFailed;

protected:
    void OnCreated() override;

private:
    using Members = std::vector<wire::RoomMember>;

    engine::Routine Guard(engine::Routine steps);
    engine::Routine OnlinePlayAsync(Room::Joining joining, int betIndex);
    bool RefusesBanned();
    void TellOfTooFewCoins(int needCoin);
    void OpenMatchingDialog();
    engine::Routine ComeBack();
    engine::Routine RunLeave();
    void MatchingGameWait();

    void Joined(const Room::JoinResult& result);
    void CameBack(const wire::ComebackResult& result);
    engine::Routine SeatsChanged(Members members);
    engine::Routine ForceStart(Members members);
    void EndMatching();
    void StartTable(const Members& members);

    Home& home;
    Session& session;
    Room& room;
    engine::Weak<MatchingDialog> matchingDialog;
    engine::Started starting;
    bool seeking = false;  // what the hub says of seats and actions concerns us
    bool seated = false;   // and so does a lost stream
    bool matchingEnd = false, tableStarted = false;
};

}  // namespace online
