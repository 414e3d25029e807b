#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "engine/random.h"
#include "engine/routine.h"
#include "engine/weak.h"
#include "rules/seat.h"
#include "table/record/reproduction.h"
#include "table/seat/ai_parameters.h"
#include "table/seat/naki_param.h"

namespace rules {
struct TensuInfo;
}

namespace table {

class MahjongManager;

// A tile in a river, in order of discard.
struct KawaHai {
    rules::HaiData* hai;
    bool sideways;        // declared riichi, or stands for the riichi tile that was called away
    bool called = false;  // another seat has taken it
};

// One seat for one hand. The match asks it what it may do and waits for its answer.
//
// Every decision comes from the first source that has one: the record being replayed, the server, the seat's own
// head. This class does the first two. A computer player or a person overrides the Think... operations and answers
// there and then, or any time later.
class PlayerBase : public rules::Seat, public engine::Tracked {
public:
    PlayerBase(MahjongManager& manager, int index);
    virtual ~PlayerBase();
    PlayerBase(const PlayerBase&) = delete;
    PlayerBase& operator=(const PlayerBase&) = delete;

    MahjongManager& mahjongManager;
    const int index;        // its place in turn order: in records, on the server, in MahjongManager::AllPlayer
    int position = 0;       // on the screen: 0 is the user's, then in turn order
    engine::Random random;  // its own dice, new for each hand
    bool IsUser() const { return position == 0; }

    // Standing and identity, written when the hand starts.
    int point = 0;
    rules::Fan chicha = rules::Fan::Ton;  // the wind it had in the match's first hand; settles ties
    int userIcon = 0;
    int userDegree = 0;
    std::unique_ptr<AIParameters> aIParameters;  // computer seats; the user's seat too, for automatic play
    int rank = -1;                               // from 1
    int rankUpNeedPoint = -1;                    // to the seat above; for the first seat its lead
    int topNeedPoint = -1;
    int seisanPoint = 0;  // the match's final result, in thousands
    // As the hub of an online match knows the player.
    struct Member {
        int grade = -1;  // none
        bool paid = false;
        std::string absence;  // stands in the place of the name while the player is not at the table
    };
    Member member;

    // The table in front of the seat; hand, drawn tile and melds are rules::Seat's.
    std::vector<KawaHai> kawa;
    bool isOpen = false;     // the hand lies face up
    bool tenbo1000 = false;  // its riichi stick lies on the table

    // The running turn.
    rules::HaiData* daHai = nullptr;        // the tile it means to discard
    rules::HaiData* decisionHai = nullptr;  // the tile it does discard: committed
    bool thisTurnReach = false;             // declared riichi, the discard is still to come or may still be ronned
    std::vector<int> daHaiRestriction;      // kinds it may not discard after its call
    int turnCount = 0;                      // draws, chi and pon
    rules::HaiList genbutsuHai;             // discarded by others since this seat's riichi

    // The running question.
    std::vector<rules::NakiType> nakiType;  // what is offered; the pass comes last
    std::optional<NakiParam> nakiParam;
    std::optional<bool> IsAgari;                      // its answer to a win
    bool kyushuKyuhai = false;                        // ends the hand with nine kinds of terminals and honours
    std::shared_ptr<rules::TensuInfo> bestTensuInfo;  // what the offered win is worth
    bool Answered() const { return answered; }
    bool Offered(rules::NakiType type) const;  // and not yet answered

    // What the hand's statistics need.
    int lastShanten = 13;
    int minShanten = 13;
    int recordShanten1Turn = -1;
    int recordShanten0Turn = -1;
    int recordReachTurn = -1;

    // --- The match calls these, in about this order.
    void SetAiValue(int nowRank, int needPoint, int topPoint);
    virtual void HaiPai(const rules::HaiList& haiPai);
    virtual void Tsumo(rules::HaiData& hai);
    // What it may declare after its draw.
    std::vector<rules::NakiType> IsNaki_BeforeDaFHai(rules::HaiData& hai);
    // Which calls it may make on a discard. `who` gave it: NakiParam::who.
    std::vector<rules::NakiType> IsNaki_AfterDaHai(rules::HaiData& hai, int who);
    // Questions. They end with Answered().
    void JudgeNakiBefore(rules::HaiData& hai, std::vector<rules::NakiType> offered);
    void JudgeNakiAfter(rules::HaiData& hai, std::vector<rules::NakiType> offered, int who);
    void JudgeRon(rules::HaiData& hai);
    // Whether it ends the match as the dealer who won the last hand. `nowRank` counts from 0.
    virtual void JudgeAgariDome(int nowRank, std::function<void(bool)> finish);
    // Waits for the committed tile and discards it; tsumoDraw is false after a chi or pon.
    engine::Routine DaHaiSelect(bool tsumoDraw);
    void Naki();         // lays the meld of its answer
    void AddTsumoHai();  // the drawn tile joins the hand
    void TeHaiOpen(bool open);
    virtual void ReachEffect();
    void ReachFailureEffect();
    bool IsNagashiMangen() const;
    virtual void ShantenUpdate(int shanten);
    void NakiAfterShantenUpdate();
    void Restrict();  // marks the kinds that it may not discard now
    // What the seat shows about its hand may have changed: somebody discarded, called or won.
    virtual void ReachInfoDialogUpdate(bool /*shantenUpdate*/) {}

    // --- The seat's answers. Each may only be given while it is offered.
    void Answer(rules::NakiType type);  // any of the answers below, by its number
    void Chi();
    void Pon();
    void DaiMinKan();
    void Kakan();
    void Ankan();
    virtual void TsumoAgari();
    virtual void KyushuKyuHai();
    virtual void Ron();
    virtual void NakiPass();  // declines whatever is offered
    // Only fixes the tiles that may not be discarded; the discard carries the riichi out. As an Answer it also
    // ends the question.
    virtual void Reach();
    virtual void ReachCancel();
    void DaHaiSelect();  // commits the chosen discard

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
    virtual engine::Routine ThinkDaHai(bool tsumoDraw);
    // Answer one of nakiType; nakiParam->hai is the tile drawn or discarded.
    virtual engine::Routine ThinkNakiBefore();
    virtual engine::Routine ThinkNakiAfter();
    // Ron() or NakiPass().
    virtual engine::Routine ThinkRon();
    // One of several ways to build the meld. `choose` may be called later; null makes the call a pass.
    virtual void MentsuSelection(const rules::MentsuList& mentsuList, rules::NakiType type,
                                 std::function<void(const rules::Mentsu*)> choose);

    // A computer's decision never shows before a quarter of a second, and a slow one gives a moment more.
    // Await it between thinking and answering; the time is Clock::Real() when the thinking began.
    engine::Routine JudgeWait(double startThinkTime);
    // What is discarded when nobody chooses: the drawn tile, else the last free tile of the sorted hand.
    rules::HaiData* GetUnspecifiedDahai() const;
    void EndQuestion() {
        answered = true;
        QuestionEnded();
    }
    virtual void QuestionEnded() {}
    virtual void ShowOffer() {}                        // to the user
    virtual void DaHaiStarts() {}                      // it must discard now
    virtual void DaHaiFinished() {}                    // its discard lies in the river
    virtual bool SkipsCalls() const { return false; }  // need not be told why a call is not offered

    // What the record that is being replayed answers to the running question.
    std::optional<rules::NakiType> RecordedAnswer() const;
    bool LessonLeavesDaHai() const;  // to the user

    // The server's answer while it is carried out; what a person chooses without it is only sent.
    bool onlinePlayer = false;
    std::optional<ReproductionAction> onlineLastNakiAction;

private:
    engine::Routine Think(engine::Routine head, engine::Routine simplest);
    void Ask(NakiParam about, std::vector<rules::NakiType> offered, rules::NakiType pass);
    engine::Routine Replay(rules::NakiType answer);
    // A replayed decision is shown at the speed of the replay, if it is to `wait`; a lesson may hold it.
    engine::Routine PeproductionJudgeWait(bool wait);
    bool IsDecidedElsewhere(std::span<const rules::NakiType> serverTypes, bool remove);
    void WaitForServer(std::span<const rules::NakiType> types, bool remove);
    void TakeDahai(const ReproductionAction& action);
    engine::Routine DecideDaHai(bool tsumoDraw);
    void Build(const rules::MentsuList& mentsuList, rules::NakiType type);
    void SetFuro(const rules::Mentsu& chosen, rules::NakiType type);
    rules::HaiList ReachDahai() const;
    bool IsReach(int shanten);
    bool IsAnkanInReach(const rules::HaiData& hai) const;
    rules::MentsuList ChiCandidates(rules::HaiData& hai) const;

    bool answered = false;
    engine::Started replay;
    engine::Routines routines;
};

// A seat whose hand is not played by touch: the base of the computer players, and by itself the simplest player.
class Opponent : public PlayerBase {
public:
    using PlayerBase::PlayerBase;
};

}  // namespace table
