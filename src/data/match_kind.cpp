#include "data/match_kind.h"

namespace data {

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
