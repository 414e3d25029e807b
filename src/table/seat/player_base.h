#pragma once

#include <algorithm>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/random.h"
#include "engine/routine.h"
#include "engine/weak.h"
#include "rules/seat.h"
#include "table/seat/ai_parameters.h"
#include "table/seat/naki_param.h"
#include "table/seat/table.h"

namespace rules {
struct TensuInfo;
}

namespace table {

// A tile in a river, in order of discard.
struct KawaHai {
    rules::HaiData* hai;
    bool sideways;        // declared riichi, or stands for the riichi tile that was called away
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
    std::unique_ptr<AIParameters> aIParameters{};  // computer seats; the user's seat too, for automatic play
};

// One seat for one hand. The match asks it what it may do and waits for its answer.
//
// Every decision comes from the first source that has one: the record being replayed, the server, the seat's own
// head. This class does the first two. A computer player or a person overrides the Think... operations and answers
// there and then, or any time later.
//
// A seat keeps its state itself: whoever wants something changed asks it by one of the operations below.
class PlayerBase : public rules::Seat, public engine::Tracked {
public:
    PlayerBase(Table& table, int index);
    virtual ~PlayerBase();
    PlayerBase(const PlayerBase&) = delete;
    PlayerBase& operator=(const PlayerBase&) = delete;

    Table& table;
    const int index;          // its place in turn order: in records, on the server, in MahjongManager::AllPlayer
    const int position;       // on the screen: 0 is the user's, then in turn order
    const rules::Fan chicha;  // the wind it had in the match's first hand; settles ties
    engine::Random random;    // its own dice, new for each hand, for whoever decides for it
    bool IsUser() const { return position == 0; }

    // As the hub of an online match knows the player; its coordinator writes it.
    struct Member {
        int grade = -1;  // none
        bool paid = false;
        std::string absence;  // stands in the place of the name while the player is not at the table
    };
    Member member;

    // --- What anybody may know of it. Hand, drawn tile, melds and name are rules::Seat's.
    int UserIcon() const { return userIcon; }
    int UserDegree() const { return userDegree; }
    int Point() const { return point; }
    const Placing& GetPlacing() const { return placing; }
    const std::vector<KawaHai>& Kawa() const { return kawa; }
    bool IsOpen() const { return isOpen; }                // the hand lies face up
    bool Tenbo1000() const { return tenbo1000; }          // its riichi stick lies on the table
    bool ThisTurnReach() const { return thisTurnReach; }  // in riichi from its next discard on, if nobody wins on that
    int TurnCount() const { return turnCount; }           // draws, chi and pon
    const rules::HaiList& GenbutsuHai() const { return genbutsuHai; }  // discarded by others since its riichi
    const rules::TensuInfo* BestTensuInfo() const { return bestTensuInfo.get(); }  // what its last offered win is worth
    int LastShanten() const { return lastShanten; }
    // The rounds of draws in which it first was one tile from ready, and ready, and declared riichi; -1 never.
    int RecordShanten1Turn() const { return recordShanten1Turn; }
    int RecordShanten0Turn() const { return recordShanten0Turn; }
    int RecordReachTurn() const { return recordReachTurn; }
    AIParameters* GetAIParameters() const { return aIParameters.get(); }  // for whoever decides for it; may be null
    void SetAIParameters(std::unique_ptr<AIParameters> parameters);

    // --- The question that it has been asked last, and its answer.
    const NakiParam& Asked() const { return asked; }
    bool Answered() const { return declared.has_value(); }
    const Declaration& Declared() const { return declared.value(); }
    bool IsAsked() const { return !Answered() && !asked.nakiType.empty(); }
    bool Offered(rules::NakiType type) const { return IsAsked() && std::ranges::count(asked.nakiType, type) > 0; }

    // --- The match calls these, in about this order.
    void Setup(SeatSetup setup);
    virtual void HaiPai(const rules::HaiList& haiPai);
    virtual void Tsumo(rules::HaiData& hai);
    // What it may declare after its draw.
    std::vector<rules::NakiType> IsNaki_BeforeDaFHai(rules::HaiData& hai);
    // Which calls it may make on a discard. `who` gave it: NakiParam::who.
    std::vector<rules::NakiType> IsNaki_AfterDaHai(rules::HaiData& hai, int who);
    // Whether it may win on another seat's tile. If only a rule forbids it, the seat is furiten now.
    bool IsRon(rules::HaiData& hai);
    // Questions. They end with Answered().
    void JudgeNakiBefore(rules::HaiData& hai, std::vector<rules::NakiType> offered);
    void JudgeNakiAfter(rules::HaiData& hai, std::vector<rules::NakiType> offered, int who);
    void JudgeRon(rules::HaiData& hai);
    // Whether it ends the match as the dealer who won the last hand. `nowRank` counts from 0.
    virtual void JudgeAgariDome(int nowRank, std::function<void(bool)> finish);
    void Naki();                                  // lays the meld of its answer
    engine::Task<rules::HaiData*> SelectDaHai();  // the tile that it will discard
    engine::Routine DaHai();                      // discards it
    void LoseDaHai();                             // another seat has called that
    void SeeDaHai(rules::HaiData& hai);           // another seat's, on which nobody has won
    virtual void ReachEffect();
    void ReachFailureEffect();
    void ReachStands();  // nobody has won on the discard that declared it
    void TeHaiOpen(bool open);
    void Agari(rules::AgariType type, int worth);  // it has won; `worth` without honba and deposits
    void Pay(int change) { point += change; }
    bool IsNagashiMangen() const;
    virtual void ShantenUpdate(int shanten);
    // What the seat shows about its hand may have changed: somebody discarded, called or won.
    virtual void ReachInfoDialogUpdate(bool /*shantenUpdate*/) {}

    // --- The seat's own decisions.
    // Declares one of what it is offered, for good. A riichi is carried out by the discard that follows.
    virtual void Answer(rules::NakiType type);
    void NakiPass() { Answer(asked.nakiType.back()); }
    // Fixes the tiles that would spoil a riichi; the next discard declares it.
    virtual void Reach();
    virtual void ReachCancel();
    void DaHaiSelect();  // commits the chosen discard
    rules::HaiData* GetDaHai() const { return daHai; }
    rules::HaiData* DecisionHai() const { return decisionHai; }

    // --- Questions about the seat.
    bool HaveHai(const rules::HaiData* hai) const;
    virtual bool CanFuritenReach() const;  // may declare riichi though furiten
    virtual bool IsKuikae() const;         // may not discard what it has just called

    engine::Started Start(engine::Routine routine) { return routines.Start(std::move(routine)); }
    void StopThinking() { routines.End(); }

protected:
    // --- The seat's own head: takes its time, and may leave the decision to somebody who comes later. These defaults
    // discard the drawn tile, win whenever they may and never call; they also decide where another head fails.
    // Choose a tile (daHai) and commit it: DaHaiSelect().
    virtual engine::Routine ThinkDaHai() { return ThinkSimply(); }
    // Answer one of what is Asked().
    virtual engine::Routine ThinkNakiBefore() { return ThinkSimply(); }
    virtual engine::Routine ThinkNakiAfter() { return ThinkSimply(); }
    virtual engine::Routine ThinkRon() { return ThinkSimply(); }
    // One of several ways to build the meld. `choose` may be called later; null makes the call a pass.
    virtual void MentsuSelection(const rules::MentsuList& mentsuList, rules::NakiType type,
                                 std::function<void(const rules::Mentsu*)> choose);

    // A computer's decision never shows before a quarter of a second, and a slow one gives a moment more.
    // Await it between thinking and answering; the time is Clock::Real() when the thinking began.
    engine::Routine JudgeWait(double startThinkTime);
    // What is discarded when nobody chooses: the drawn tile, else the last free tile of the sorted hand.
    rules::HaiData* GetUnspecifiedDahai() const;
    // Carries an answer out. Whoever has `told` it also names the tiles of its meld.
    void Declare(rules::NakiType type, const ReproductionAction* told = nullptr);
    // What the record that is being replayed answers to the running question.
    std::optional<rules::NakiType> RecordedAnswer() const;
    bool LessonLeavesDaHai() const;  // to the user

    virtual void QuestionEnded() {}
    virtual void ShowOffer() {}                        // to the user
    virtual void DaHaiStarts() {}                      // it must discard now
    virtual void DaHaiFinished() {}                    // its discard lies in the river
    virtual bool SkipsCalls() const { return false; }  // need not be told why a call is not offered

    rules::HaiData* daHai = nullptr;  // the tile that it means to discard
    bool onlinePlayer;

private:
    friend struct StagedSeat;  // of the tests

    // --- Who decides: the first that does. A question goes by the answer that needs no words in a record: one of the
    // three passes or, for the discard, Dahai.
    void Ask(NakiParam about, rules::NakiType pass);
    void Decide(rules::NakiType question);
    bool RecordDecides(rules::NakiType question);
    bool ServerDecides(rules::NakiType question);
    engine::Routine Think(rules::NakiType question);
    engine::Routine ThinkSimply();

    engine::Routine Replay(rules::NakiType answer);
    engine::Routine ReplayDaHai(ReproductionAction action);
    // A replayed decision is shown at the speed of the replay, if it is to `wait`; a lesson may hold it.
    engine::Routine PeproductionJudgeWait(bool wait);
    void TakeDahai(const ReproductionAction& action);

    void Build(rules::NakiType type, const rules::MentsuList& mentsuList, const ReproductionAction* told);
    rules::Mentsu SetFuro(const rules::Mentsu& chosen, rules::NakiType type) const;
    void EndQuestion(Declaration answer);

    rules::HaiList ReachDahai() const;
    bool IsReach(int shanten);
    bool IsAnkanInReach(const rules::HaiData& hai) const;
    rules::MentsuList ChiCandidates(rules::HaiData& hai) const;

    int userIcon = 0;
    int userDegree = 0;
    int point = 0;
    Placing placing;
    std::unique_ptr<AIParameters> aIParameters;

    std::vector<KawaHai> kawa;
    bool isOpen = false;
    bool tenbo1000 = false;
    bool thisTurnReach = false;
    int turnCount = 0;
    std::vector<int> daHaiRestriction;      // kinds that it may not discard after its call
    rules::HaiData* decisionHai = nullptr;  // the tile that it does discard: committed
    rules::HaiList genbutsuHai;
    std::shared_ptr<rules::TensuInfo> bestTensuInfo;

    int lastShanten = 13;
    int minShanten = 13;
    int recordShanten1Turn = -1;
    int recordShanten0Turn = -1;
    int recordReachTurn = -1;

    NakiParam asked;
    std::optional<Declaration> declared;
    int questions = 0;  // asked so far: an answer to an earlier one comes too late
    engine::Started replay;
    engine::Routines routines;
};

// A seat whose hand is not played by touch: the base of the computer players, and by itself the simplest player.
class Opponent : public PlayerBase {
public:
    using PlayerBase::PlayerBase;
};

// Makes the seat with this place in turn order. `user`: the seat at the bottom of the screen.
using SeatFactory = std::function<std::unique_ptr<PlayerBase>(Table&, int index, bool user)>;

}  // namespace table
