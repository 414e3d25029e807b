#include "records/ranking_point.h"

namespace records {

namespace {

using enum RankingType;

// The two kinds of row name two of their columns apart.
float OfRow(const auto& row, float averageRank, int totalTensu, RankingType type) {
    switch (type) {
        case Taisen: return float(row.kyoku);
        case Top: return float(row.total_top);
        case AverageTop: return row.average_top * 100;
        case AverageRentai: return row.average_rentai * 100;
        case Rensho: return float(row.winning);
        case AverageTensu: return row.average_tensu;
        case AverageRank: return averageRank;
        case AverageHora: return row.average_hora;
        case Mangan: return float(row.total_mangan);
        case Haneman: return float(row.total_haneman);
        case Baiman: return float(row.total_baiman);
        case Sanbaiman: return float(row.total_sanbaiman);
        case Kazoeyakuman: return float(row.total_kazoeyakuman);
        case Yakuman: return float(row.total_yakuman);
        case TotalTensu: return float(totalTensu);
        default: return 0;
    }
}

float Quotient(double sum, int count) { return count < 1 ? 0 : float(sum / count); }

float OfTotals(const auto& totals, int horaDivisor, RankingType type) {
    switch (type) {
        case Taisen: return float(totals.total_kyoku);
        case AverageTop: return Quotient(100.0 * totals.total_top, totals.total_kyoku);
        case AverageRentai: return Quotient(100.0 * totals.total_top + 100.0 * totals.total_second, totals.total_kyoku);
        case AverageTensu: return Quotient(totals.total_tensu, totals.total_kyoku);
        case AverageRank: return Quotient(totals.total_rank, totals.total_kyoku);
        case AverageHora: return Quotient(totals.total_hora_tensu, horaDivisor);
        default: return 0;
    }
}

}  // namespace

float GetPoint(const wire::OnlineRankingDto& row, RankingType type) {
    return OfRow(row, row.average_rank, row.total_tensu, type);
}

float GetPoint(const wire::GetsureiKaiRankingDto& row, RankingType type) {
    return OfRow(row, row.rankAverage, row.totalTensu, type);
}

float GetPoint(const wire::TblUserOnlineDto& totals, RankingType type) {
    return OfTotals(totals, totals.total_hora, type);
}

// The tournament spreads the points won over all hands played, not over the wins.
float GetPoint(const wire::TblUserGetsureiKaiDto& totals, RankingType type) {
    return OfTotals(totals, totals.total_battle_count, type);
}

}  // namespace records
