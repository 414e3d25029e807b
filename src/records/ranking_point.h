#pragma once

#include "records/ranking_type.h"
#include "wire/online_user.h"
#include "wire/rankings.h"
#include "wire/tournament.h"

// A player's value for a type of ranking, rates in per cent; 0 where the record holds none. GetText shows it.
namespace records {

// From the player's row in a ranking of one season.
float GetPoint(const wire::OnlineRankingDto& row, RankingType type);
float GetPoint(const wire::GetsureiKaiRankingDto& row, RankingType type);

// From the totals of the player's profile, which know the games played and the averages only.
float GetPoint(const wire::TblUserOnlineDto& totals, RankingType type);
float GetPoint(const wire::TblUserGetsureiKaiDto& totals, RankingType type);

// For a profile: the row's value, but all games played, and the average of all of them where the row has none.
template <class Row, class Totals>
float GetPoint(RankingType type, const Row& row, const Totals& totals) {
    using enum RankingType;
    const float ofRow = GetPoint(row, type);
    const bool isAverage = type == AverageTop || type == AverageRentai || type == AverageTensu || type == AverageRank ||
                           type == AverageHora;
    return type == Taisen || (isAverage && ofRow <= 0) ? GetPoint(totals, type) : ofRow;
}

}  // namespace records
