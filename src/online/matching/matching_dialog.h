#pragma once

#include <vector>

#include "data/match_kind.h"
#include "ui/dialog.h"
#include "wire/hub_records.h"

namespace online {

class MatchingItem;
class Room;

// Who sits at the table so far, while its room fills.
class MatchingDialog : public ui::Dialog {
public:
    explicit MatchingDialog(online::Room& joined);

    void SetData(std::vector<wire::RoomMember> members);  // a friend room's computer players are added here
    int SeatsTaken() const { return seatsTaken; }
    void HideCancelButton();  // the table is full

    engine::Subject<> cancel, playMeanwhile;

private:
    void AddRoomLine();
    void SetSeats(int count);
    data::GameType GetGameType() const;

    online::Room& room;
    engine::Column* seats;
    std::vector<MatchingItem*> itemList;
    int seatsTaken = 0;
};

}  // namespace online
