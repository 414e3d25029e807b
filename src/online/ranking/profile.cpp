#include "online/ranking/profile.h"

#include <algorithm>

#include "data/number_text.h"
#include "records/ranking_point.h"
#include "records/tournament_figures.h"

namespace online {
namespace {

using records::RankingType;
using enum RankingType;

// What each figure of a profile links to; the three without a ranking are the rates per hand.
constexpr RankingType ProfileToTypeLink[] = {
    AverageRank,  Taisen,      AverageRentai, AverageTop, None,    None,   None,      TotalTensu,   Top,
    AverageTensu, AverageHora, Rensho,        Mangan,     Haneman, Baiman, Sanbaiman, Kazoeyakuman, Yakuman};
constexpr std::size_t FirstPerHand = 4;

// The totals as a row of a ranking.
template <class Row>
Row SetData(const auto& totals, Row row) {
    row.kyoku = totals.kyoku;
    row.winning = totals.max_winning;
    row.total_top = totals.total_top;
    row.total_mangan = totals.total_mangan;
    row.total_haneman = totals.total_haneman;
    row.total_baiman = totals.total_baiman;
    row.total_sanbaiman = totals.total_sanbaiman;
    row.total_kazoeyakuman = totals.total_kazoeyakuman;
    row.total_yakuman = totals.total_yakuman;
    row.average_top = totals.average_top;
    row.average_rentai = totals.average_rentai;
    row.average_tensu = totals.average_tensu;
    row.average_hora = totals.average_hora;
    return row;
}

Profile::Figure PerHand(const char* name, int value, int totalBattleCount) {
    const std::string rate =
        totalBattleCount > 0 ? data::TwoDecimals(float(value) / float(totalBattleCount) * 100) : "0";
    return {name, rate + records::GetSizeText("%"), value > 0 && totalBattleCount > 0};
}

Profile::Figure Ranked(RankingType type, const auto& row, const auto& totals, const wire::List<int>& rankInList) {
    const float point = records::GetPoint(type, row, totals);
    // As a float, a great total score would lose its last digits.
    const std::string text = type == TotalTensu ? std::to_string(totals.total_tensu) + records::GetSizeText("点")
                                                : records::GetText(type, point);
    const int* entered = rankInList.AtPosition(std::size_t(type));
    return {records::GetName(type), text, point > 0, point > 0 && entered && *entered == 1 ? type : None};
}

std::vector<Profile::Figure> FiguresOf(const auto& row, const auto& totals, const wire::List<int>& rankInList) {
    const int perHand[] = {totals.total_hora, totals.total_hoju, totals.total_reach};
    std::vector<Profile::Figure> figures;
    for (const RankingType type : ProfileToTypeLink) {
        const std::size_t i = figures.size();
        figures.push_back(type != None ? Ranked(type, row, totals, rankInList)
                                       : PerHand(records::ProfileContentStringsOldVer[i], perHand[i - FirstPerHand],
                                                 totals.total_battle_count));
    }
    return figures;
}

std::vector<Profile::Figure> OldFiguresOf(const wire::TblUserGetsureiKaiDto& totals) {
    const records::ProfileTexts texts = records::GetProfileFormatString({.rank = totals.total_rank,
                                                                         .kyoku = totals.total_kyoku,
                                                                         .top = totals.total_top,
                                                                         .second = totals.total_second,
                                                                         .battleCount = totals.total_battle_count,
                                                                         .hora = totals.total_hora,
                                                                         .hoju = totals.total_hoju,
                                                                         .reach = totals.total_reach,
                                                                         .tensu = totals.total_tensu});
    std::vector<Profile::Figure> figures;
    for (std::size_t i = 0; i < texts.size(); i++)
        figures.push_back({records::ProfileContentStringsOldVer[i], texts[i], totals.total_kyoku != 0});
    return figures;
}

std::string RateText(double rate) { return rate >= 0 ? data::Floored(rate) : "-"; }

}  // namespace

Profile ProfileOf(const wire::UserOnlineJson& reply, const RankingEntry& row, data::GameType type, bool userHasPaid) {
    const wire::TblUserOnlineDto& totals = *reply.userOnline;
    const wire::OnlineRankingDto own{.total_tensu = totals.total_tensu, .average_rank = totals.average_rank};
    return {.player = {.isUser = row.isUser,
                       .name = row.name,
                       .icon = totals.icon,
                       .degree = totals.degree,
                       .paid = totals.paid_battlepass > 0 || (row.isUser && userHasPaid)},
            .rate = RateText(totals.rate),
            .rateOf = type,
            .grade = std::max(0, totals.grade),
            .figures = FiguresOf(SetData(totals, own), totals, reply.rankInList)};
}

Profile ProfileOf(const wire::UserGetsureiKaiJson& reply, const RankingEntry& row, bool rankingChenged) {
    const wire::TblUserGetsureiKaiDto& totals = *reply.userGetsureiKai;
    const wire::GetsureiKaiRankingDto own{.rankAverage = totals.average_rank, .totalTensu = totals.total_tensu};
    return {
        .player = {.isUser = row.isUser, .name = row.name, .icon = row.icon, .degree = row.degree},
        .rate = RateText(reply.rate),
        .grade = std::max(0, reply.grade),
        .figures = rankingChenged ? FiguresOf(SetData(totals, own), totals, reply.rankInList) : OldFiguresOf(totals)};
}

}  // namespace online
