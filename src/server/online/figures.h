#pragma once

#include "server/call.h"
#include "server/online/totals.h"
#include "wire/rankings.h"

// Totals in the records of the wire, which name them alike online and in the tournament.
namespace server {

// What rows of rankings and profiles have in common.
void TellFigures(auto& record, const Totals& totals) {
    record.total_top = totals.top;
    record.total_mangan = totals.mangan;
    record.total_haneman = totals.haneman;
    record.total_baiman = totals.baiman;
    record.total_sanbaiman = totals.sanbaiman;
    record.total_kazoeyakuman = totals.kazoeyakuman;
    record.total_yakuman = totals.yakuman;
    record.average_top = totals.AverageTop();
    record.average_rentai = totals.AverageRentai();
    record.average_tensu = totals.AverageTensu();
    record.average_hora = totals.AverageHora();
}

// A player in a ranking. Shares are fractions of 1.
wire::OnlineRankingDto OnlineRowOf(Call& call, data::GameType type, const Totals& totals);
wire::GetsureiKaiRankingDto TournamentRowOf(Call& call, const Totals& totals);

// The record as it was begun, with all that both kinds of profile tell.
template <class Record>
Record ProfileTotals(const Totals& totals, Record record = {}) {
    TellFigures(record, totals);
    record.user_id = totals.player;
    record.total_rank = totals.rankSum;
    record.total_kyoku = totals.games;
    record.total_tensu = totals.tensu;
    record.total_second = totals.second;
    record.total_battle_count = totals.hands;
    record.total_hora = totals.hora;
    record.total_hora_tensu = totals.horaTensu;
    record.total_hoju = totals.hoju;
    record.total_reach = totals.reach;
    record.max_winning = totals.maxWinning;
    record.average_rank = totals.AverageRank();
    return record;
}

}  // namespace server
