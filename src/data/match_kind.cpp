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
    return userIndex == 0 && !match.replaying && match.mode != MatchMode::Online &&
           match.mode != MatchMode::OnlineMatchingWait && !match.isSanmaMode;
}

bool CountsForDiary(const MatchKind& match) {
    return !match.replaying && match.mode != MatchMode::OnlineMatchingWait && match.mode != MatchMode::Tutorial &&
           !match.friendOnlineMode;
}

bool CountsForHistory(const MatchKind& match) {
    return !match.replaying && match.mode != MatchMode::OnlineMatchingWait && !match.friendOnlineMode;
}

}  // namespace data
