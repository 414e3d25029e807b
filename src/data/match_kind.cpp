#include "data/match_kind.h"

namespace data {

const char* GetName(GameType type) {
    switch (type) {
        case GameType::Tonpu: return "東風戦";
        case GameType::Hanchan: return "半荘戦";
        case GameType::SanmaHanchan: return "三麻戦";
    }
    return "";
}

bool CountsForStatistics(const MatchKind& match, int userIndex) {
    return userIndex == 0 && !match.replaying && !match.onlineMode && !match.onlineMatchingWaitMode &&
           !match.isSanmaMode;
}

bool CountsForDiary(const MatchKind& match) {
    return !match.replaying && !match.onlineMatchingWaitMode && !match.friendOnlineMode && !match.tutorialMode;
}

bool CountsForHistory(const MatchKind& match) {
    return !match.replaying && !match.onlineMatchingWaitMode && !match.friendOnlineMode;
}

}  // namespace data
