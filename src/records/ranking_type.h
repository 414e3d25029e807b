#pragma once

#include <string>
#include <string_view>

namespace records {

// What players are ranked by, online and in the monthly tournament alike. The numbers travel, so any number may come
// by; -1 is a season without a featured ranking.
enum class RankingType {
    None = -1,
    Taisen,
    Top,
    AverageTop,
    AverageRentai,
    Rensho,
    AverageTensu,
    AverageRank,
    AverageHora,
    Mangan,
    Haneman,
    Baiman,
    Sanbaiman,
    Kazoeyakuman,
    Yakuman,
    TotalTensu,
    Max,
};

const char* GetName(RankingType type);               // empty for a number that names none
std::string GetText(RankingType type, float point);  // with its unit, in mark-up
std::string GetSizeText(std::string_view unit);      // smaller than the figure before it

}  // namespace records
