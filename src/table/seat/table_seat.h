#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/routine.h"
#include "engine/weak.h"
#include "rules/seat.h"
#include "table/seat/table.h"

namespace rules {
struct TensuInfo;
}

namespace table {

// A tile in a river, in order of discard.
struct KawaHai {
    rules::HaiData* hai;
    bool sideways;        // declared riichi
    bool called = false;  // another seat has taken it
};

// How the match stands for a seat when a hand starts.
struct Placing {
    int rank = -1;             // from 1
    int rankUpNeedPoint = -1;  // to the seat above; for the first seat its lead
    int topNeedPoint = -1;
};

// Who sits there, and with what.
struct SeatSetup {
    std::string playerName;
    int userIcon = 0;
    int userDegree = 0;
    int point = 0;
    Placing placing;
};

// One seat for one hand: what lies in front of it, and what the rules allow it. Everybody may look, also at the public
// members of rules::Seat; only the operations change anything.
class TableSeat : public rules::Seat, public engine::Tracked {
public:
    TableSeat(Table& table, int index);
    virtual ~TableSeat();
    TableSeat(const TableSeat&) = delete;
    TableSeat& operator=(const TableSeat&) = delete;

    Table& table;
    const int index;          // its place in turn order: in records, on the server, in Table::AllPlayer
    const int position;       // on the screen: 0 is the user's, then in turn order
    const rules::Fan chicha;  // the wind it had in the match's first hand; settles ties
    bool IsUser() const { return position == 0; }

    // What the hub of an online match says of the player. Written by online::OnlineGameManager.
    struct Member {
        int grade = -1;  // none
        bool paid = false;
        std::string absence;  // stands in the place of the name while the player is not at the table
    };
    Member member;

    // --- To look at. Hand, drawn tile, melds and name are rules::Seat's.
    int UserIcon() const { return userIcon; }
    int UserDegree() const { return userDegree; }
    int Point() const { return point; }
    const Placing& GetPlacing() const { return placing; }
    const std::vector<KawaHai>& Kawa() const { return kawa; }
    bool IsOpen() const { return isOpen; }                             // the hand lies face up
    bool Tenbo1000() const { return tenbo1000; }                       // its riichi stick lies on the table
    bool ThisTurnReach() const { return thisTurnReach; }               // declares riichi with this discard, or means to
    int TurnCount() const { return turnCount; }                        // draws, chi and pon
    const rules::HaiList& GenbutsuHai() const { return genbutsuHai; }  // discarded by others since its riichi
    const rules::TensuInfo* BestTensuInfo() const { return bestTensuInfo.get(); }  // what its last offered win is worth
    int LastShanten() const { return lastShanten; }
    // The rounds of draws in which it first was one tile from ready, and ready, and declared riichi; -1 never.
    int RecordShanten1Turn() const { return recordShanten1Turn; }
    int RecordShanten0Turn() const { return recordShanten0Turn; }
    int RecordReachTurn() const { return recordReachTurn; }
    bool HaveHai(const rules::HaiData* hai) const;
    bool IsNagashiMangen() const;

    // --- What the rules allow. The match asks once for each tile: the seat also notes how far its hand is, what a win
    // is worth and whether it is furiten now, and tells the user why something is refused.
    std::vector<rules::NakiType> IsNaki_BeforeDaFHai(rules::HaiData& hai);         // what it may declare after its draw
    std::vector<rules::NakiType> IsNaki_AfterDaHai(rules::HaiData& hai, int who);  // its calls on this; NakiParam::who
    bool IsRon(rules::HaiData& hai);       // whether it may win on another seat's tile
    virtual bool CanFuritenReach() const;  // may declare riichi though furiten
    virtual bool IsKuikae() const;         // may not discard what it has just called

    // --- The hand goes on, in about this order.
    void Setup(SeatSetup setup);
    virtual void HaiPai(const rules::HaiList& haiPai);
    virtual void Tsumo(rules::HaiData& hai);
    void Naki(const rules::Mentsu& meld, rules::HaiData& hai);  // with the tile just drawn, or given by another seat
    // The seat means to declare riichi with its next discard, and may still take that back. Fixes the tiles that would
    // spoil it.
    virtual void Reach();
    virtual void ReachCancel();
    virtual void ReachEffect();  // pays the 1000 points, before the discard
    void ReachFailureEffect();   // takes them back: somebody has won on the discard
    void ReachStands();          // nobody has
    engine::Routine DaHai(rules::HaiData& hai);
    void LoseDaHai();                    // another seat has called its last discard
    void SeeDaHai(rules::HaiData& hai);  // another seat's, on which nobody has won
    void LetRonPass() { doujunFuritenFlag = true; }
    virtual void ShantenUpdate(int shanten);
    void TeHaiOpen(bool open);
    void Agari(int worth);  // it has won; `worth` without honba and deposits
    void Pay(int change) { point += change; }

protected:
    virtual void DaHaiFinished() {}                    // its discard lies in the river
    virtual bool SkipsCalls() const { return false; }  // need not be told why a call is not offered
    rules::MentsuList ChiCandidates(rules::HaiData& hai) const;

private:
    friend struct StagedSeat;  // of the tests

    rules::HaiList ReachDahai() const;
    bool IsReach(int shanten);
    bool IsAnkanInReach(const rules::HaiData& hai) const;

    int userIcon = 0;
    int userDegree = 0;
    int point = 0;
    Placing placing;

    std::vector<KawaHai> kawa;
    bool isOpen = false;
    bool tenbo1000 = false;
    bool thisTurnReach = false;
    int turnCount = 0;
    rules::HaiList genbutsuHai;
    std::shared_ptr<rules::TensuInfo> bestTensuInfo;

    int lastShanten = 13;
    int minShanten = 13;
    int recordShanten1Turn = -1;
    int recordShanten0Turn = -1;
    int recordReachTurn = -1;
};

}  // namespace table
