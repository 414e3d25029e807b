#pragma once

#include <functional>
#include <string>

#include "data/match_kind.h"

namespace data {

// What the match and the records ask of features that live in higher modules. A feature derives from its
// interface and plugs itself in at start-up; the server's referee and the tests play with these, which do nothing.

struct Tournament {
    virtual ~Tournament() = default;
    // Asks the server for the state; the title does at every visit. Until the answer, nothing below can be relied on.
    virtual void GetGetsureiKai(const std::function<void(bool success)>& result) { result(true); }
    virtual bool IsHeld() const { return false; }               // a state has come
    virtual int EventId(bool /*tofuMode*/) const { return 0; }  // 0: none
    // One is left half-way, or entered and not begun. The server takes its result from this player only.
    virtual bool IsGameWaiting() const { return false; }
    virtual void CountWaitingGame(bool /*tofuMode*/) {}  // again, after the statistics were deleted
    virtual std::string GetRestTimeString() const { return {}; }
};

struct Online {
    virtual ~Online() = default;
    virtual int EventId(GameType) const { return 0; }
    virtual bool InFriendRoom() const { return false; }
    virtual bool IsOnlineActive() const { return false; }  // online play is available now
    virtual bool IsTitleButton() const { return false; }   // and the server wants it offered
};

struct Challenges {
    virtual ~Challenges() = default;
    // Every daily and weekly challenge whose type and number the question accepts moves on by one.
    virtual void Advance(const std::function<bool(int type, int number)>&) {}
    // Those begin again that are not yet cleared: a streak has ended.
    virtual void Restart(const std::function<bool(int type, int number)>&) {}
};

struct Rewards {
    virtual ~Rewards() = default;
    // A match against the computer is booked. What is saved in this frame is saved with it.
    virtual void MatchEnds(const MatchKind&, int /*userRank*/) {}
};

struct Adverts {
    virtual ~Adverts() = default;
    virtual int BannerPercentOnline(bool /*tofuMode*/) const { return 0; }
};

struct Rankings {
    virtual ~Rankings() = default;
    virtual std::string TypeName(bool /*getsureiKai*/, int /*eventType*/) const { return {}; }
    virtual std::string ValueText(int /*eventType*/, float /*value*/) const { return {}; }
};

class Features {
    Tournament noTournament;
    Online noOnline;
    Challenges noChallenges;
    Rewards noRewards;
    Adverts noAdverts;
    Rankings noRankings;

public:
    Features() = default;
    Features(const Features&) = delete;
    Features& operator=(const Features&) = delete;

    // Never null.
    Tournament* tournament = &noTournament;
    Online* online = &noOnline;
    Challenges* challenges = &noChallenges;
    Rewards* rewards = &noRewards;
    Adverts* adverts = &noAdverts;
    Rankings* rankings = &noRankings;
};

}  // namespace data
