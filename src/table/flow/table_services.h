#pragma once

#include <array>
#include <functional>
#include <map>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "engine/clock.h"
#include "engine/random.h"
#include "engine/routine.h"
#include "table/record/match_state.h"
#include "table/seat/ai_parameters.h"

namespace data {
struct Store;
}

namespace table {

class PlayerBase;
class TableSeat;
struct PaifuHanemanInfo;
struct ServerHistoryData;

// What a match asks of features in higher modules. A feature derives from its interface and plugs itself in at
// start-up; the server's referee and the tests play with these, which do nothing.

// How somebody has played online lately, each value from 0 to 5.
struct PlayStyle {
    using Values = std::array<int, 5>;      // attack, defence, speed, adaptability, intuition
    std::optional<Values> now{}, before{};  // of this period and of the one before
    int gamesToGo = 0;                      // until there are values
    bool locked = false;                    // only for holders of a season pass
};

// The coordinator of an online match. What a seat decides is sent, and applied when it comes back from here.
struct OnlineGame {
    using Received = std::function<void(const ReproductionAction&)>;
    virtual ~OnlineGame() = default;
    // The server's hand is there: the match state was set up from it. Called again for every hand.
    virtual void InitLoading(std::function<void()> ready) { ready(); }
    // The seat's next action of these types at this step; `remove` takes it off the list of what has arrived.
    virtual void ActionReceiveWait(const TableSeat&, int /*paifuCount*/, bool /*remove*/,
                                   std::span<const rules::NakiType>, Received) {}
    // `sub` only proposes: the server takes it when the time is up.
    virtual void ActionSend(const ReproductionAction&, bool /*sub*/) {}
    // Actions that a catch-up found but did not come to play.
    virtual void GiveBack(std::span<const ReproductionAction>) {}
    // By player index; none when they are not to be shown.
    virtual std::vector<PlayStyle> PlayStyles() { return {}; }
    virtual void SetOnlineFilter(bool /*covered*/) {}
    virtual void ComeBackFinish() {}
    virtual void Shukyoku(int /*userRank*/) {}
    virtual void NewBestScore(int /*before*/, int /*after*/) {}
    virtual void Log(const std::string&) {}
    virtual void AddHoraCount() {}
};

struct ServerPosts {
    virtual ~ServerPosts() = default;
    virtual void KyokuResult(const MatchState&, const ServerHistoryData&) {}      // each hand, once it is complete
    virtual void Paifu(const ReproductionKyokuData&, const PaifuHanemanInfo&) {}  // each hand that the user has won
};

struct TournamentResult {
    int userRank = 0;
    int playTime = 0;  // seconds
    int tensu = 0;
};

// As soon as the match is decided. What waits for the settlement listens to GameEvents.
struct MatchEnds {
    virtual ~MatchEnds() = default;
    virtual void GetsureiKai(const MatchState&, const TournamentResult&) {}
};

struct Interstitials {
    virtual ~Interstitials() = default;
    virtual void KyokuStarts(MatchState&) {}  // one may be due after this hand: load it
    // When the deal has passed on, a watched hand is over, or an online match is.
    virtual void KyokuEnds(MatchState&, rules::Fan /*ba*/, int /*kyoku*/, bool /*shukyoku*/) {}
};

// A lesson is a replay that explains itself and leaves some steps to the user.
struct Lesson {
    static constexpr int AfterDraw = 1000;  // the step at which the banner of an exhaustive draw stands

    virtual ~Lesson() = default;
    virtual bool FlowWait(int /*paifuIndex*/) { return false; }  // a text is open at this step
    bool autoSetDahai = true;                                    // else the user chooses the discard
    bool notCallNakiBeforeFinish = false;                        // the user presses the button of the declaration
    bool nextTutorialGoing = false;  // the next lesson is on its way: nothing more happens here
};

// The computer that plays the user's seat while a developer wants it. Empty in a game that was started normally.
struct Substitute {
    std::function<engine::Task<rules::HaiData*>(PlayerBase&)> daHai;
    std::function<engine::Task<rules::NakiType>(PlayerBase&)> naki;  // one of what the seat is offered
};

// Everything outside the match that it uses. One for the program; tests make their own.
struct TableServices {
private:
    OnlineGame noOnline;
    ServerPosts noPosts;
    MatchEnds noMatchEnds;
    Interstitials noInterstitials;
    Lesson noLesson;

public:
    TableServices(engine::Clock& c, data::Store& s, engine::Random r) : clock(c), store(s), random(r) {}
    TableServices(const TableServices&) = delete;

    engine::Clock& clock;
    data::Store& store;
    engine::Random random;  // every match that begins gets dice of its own from it
    std::uint64_t matches = 0;
    AIParameterTable aIParameterTable;
    std::map<int, data::Store*> seatStores;  // a referee's: the books of these seats are kept instead of the user's
    Substitute substitute;

    // Never null.
    OnlineGame* online = &noOnline;
    ServerPosts* posts = &noPosts;
    MatchEnds* matchEnds = &noMatchEnds;
    Interstitials* interstitials = &noInterstitials;
    Lesson* lesson = &noLesson;
};

}  // namespace table
