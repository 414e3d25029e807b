#pragma once

#include <optional>
#include <string>

#include "data/match_kind.h"
#include "engine/object.h"
#include "wire/rankings.h"

namespace online {

// A player as a ranking shows them, whatever it ranks.
struct RankingEntry {
    struct Rating {
        data::GameType gameType;
        float rate;
        int grade;
    };

    int userId = 0;
    int rank = 0;         // 0 or less: none
    bool isUser = false;  // then name, icon and title are the saved ones
    std::string name;
    int icon = 0, degree = 0;
    std::optional<bool> paid;      // nothing where the season pass makes no difference
    std::string point;             // with its unit, in mark-up
    std::optional<Rating> rating;  // shown below the name, or
    std::optional<int> kyoku;      // the games played
    std::optional<wire::MstPickUpRankingRewardSmall> prize;
};

// All but the point. `myRank` tells whether it is the player's own row.
RankingEntry EntryOf(const engine::Actor& viewer, const wire::OnlineRankingDto& row, data::GameType type, int rank,
                     int myRank);

std::string GetRankString(int rank);  // in mark-up
std::string GetEnglishRankString(int rank);

// Only players with enough games in a season are ranked.
std::string MinimumText(int kyokuMin);
std::string NeedText(int kyokuMin, int kyoku);  // in mark-up; empty if it is enough

}  // namespace online
