#pragma once

#include <array>
#include <cmath>
#include <optional>
#include <string>
#include <vector>

#include "online/ranking/profile_dialog.h"
#include "online/ranking/ranking_entry.h"
#include "records/ranking_point.h"

namespace online {

using records::RankingType;

enum class RankingTabType { all, normal, lastTime, successive };

// One answer of the server, ready to be shown.
struct RankingPage {
    std::vector<RankingEntry> rows;
    RankingEntry own;
    int ownKyoku = 0;
    wire::MstPickUpRankingRewardJson prizes;
};

// What has rankings: one game type of online play, or one length of the tournament. One screen serves them all.
class League {
public:
    struct Differences {
        std::array<RankingTabType, 4> tabs;
        RankingTabType fromPicker;
        std::vector<RankingType> pickedFirst;  // and open in every season
        bool nameInTitle;
        bool everyoneCounts;  // among everybody, no lack of games is told; and a button leads there and back
        const char* firstOpenPickUpSave;
    };
    struct Season {
        int eventId = 0, kyokuMin = 0;
        int pt = -1, lpt = -1;  // the pick-up types of this season and the one before
        int lc = 0;             // 1: the prize of that one waits
    };

    League(const Differences& d, data::GameType type) : differences(d), gameType(type) {}
    virtual ~League() = default;

    const Differences& differences;
    const data::GameType gameType;

    virtual Season GetSeason() const = 0;  // the defaults if none is held
    virtual void ClearPendingPrize() = 0;
    virtual int FirstEventId() const = 0;

    virtual engine::Task<std::optional<RankingPage>> Load(int eventId, bool all, RankingType type) = 0;
    virtual engine::Routine OpenProfile(engine::Actor& by, RankingEntry of, ProfileLinks links) = 0;
    virtual void OpenFromProflie(engine::Actor& by, RankingType type) = 0;

    virtual bool HasAllTypes() const { return true; }
    virtual std::string CoverOfPastSeason() const { return {}; }  // what stands there while it has no ranking yet
    virtual void PickUpOpens() {}
    virtual void RankingShown(engine::Actor& /*screen*/) {}

protected:
    static Season SeasonOf(const auto* held) {
        return held ? Season{held->eventId, held->kyokuMin, held->pt, held->lpt, held->lc} : Season();
    }

    // Whether a row has something to show.
    static bool CheckEffective(const auto& row, RankingType type) {
        const float point = records::GetPoint(row, type);
        const bool isShare = type == RankingType::AverageTop || type == RankingType::AverageRentai;
        return (isShare ? std::floor(point) : point) > 0;
    }

    // The rows that stay are counted anew. `entryOf(row, rank)` tells all but the point.
    static RankingPage PageOf(const auto& reply, RankingType type, const auto& stays, const auto& entryOf) {
        const auto entry = [&](const auto& row, int rank) {
            RankingEntry made = entryOf(row, rank);
            made.point = GetText(type, records::GetPoint(row, type));
            return made;
        };
        const auto own = wire::OrEmpty(reply.myRankingDto);
        RankingPage page{.own = entry(own, reply.myRank), .ownKyoku = own.kyoku, .prizes = wire::OrEmpty(reply.pr)};
        for (const auto& row : reply.rankingDtoList)
            if (stays(row)) page.rows.push_back(entry(row, int(page.rows.size()) + 1));
        return page;
    }
};

}  // namespace online
