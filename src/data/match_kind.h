#pragma once

namespace data {

enum class GameType { Tonpu, Hanchan, SanmaHanchan };
const char* GetName(GameType type);  // empty for a number that is none

// Every match is one of these.
enum class MatchMode {
    Normal,       // a local one, or a replay
    GetsureiKai,  // the monthly tournament
    Tutorial,     // a scripted lesson
    Online,
    OnlineMatchingWait,  // against the computer, while an online match is sought
};

// What the records ask of a match to decide whether it counts. Nothing set: a local half game of four.
struct MatchKind {
    bool tofuMode = false;     // east only
    bool isSanmaMode = false;  // three players
    bool replaying = false;    // the decisions come from a hand record
    MatchMode mode = MatchMode::Normal;
    bool friendOnlineMode = false;
};

// Three different tests, each as its records define it.
// Statistics know only the user's own seat, which is index 0 in every match that counts.
bool CountsForStatistics(const MatchKind& match, int userIndex);
bool CountsForDiary(const MatchKind& match);
bool CountsForHistory(const MatchKind& match);

}  // namespace data
