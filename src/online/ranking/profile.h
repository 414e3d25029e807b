#pragma once

#include <string>
#include <vector>

#include "online/ranking/ranking_entry.h"
#include "records/ranking_type.h"
#include "wire/online_user.h"
#include "wire/tournament.h"

namespace online {

// What a profile tells of a player, online or in the tournament.
struct Profile {
    struct Figure {
        const char* name;
        std::string text;  // in mark-up
        bool active;       // there is something to tell
        records::RankingType rankIn = records::RankingType::None;
    };

    RankingEntry player;
    std::string rate;
    std::optional<data::GameType> rateOf;  // for its icon
    int grade = 0;
    std::vector<Figure> figures;
};

// Both want a reply that has its totals. `row` is where the player was touched.
Profile ProfileOf(const wire::UserOnlineJson& reply, const RankingEntry& row, data::GameType type, bool userHasPaid);
Profile ProfileOf(const wire::UserGetsureiKaiJson& reply, const RankingEntry& row, bool rankingChenged);

inline float GetRankAverage(const wire::TblUserGetsureiKaiDto& totals) {
    return totals.kyoku > 0 ? float(totals.rank) / float(totals.kyoku) : 0;
}

}  // namespace online
