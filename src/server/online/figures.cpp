#include "server/online/figures.h"

#include "server/accounts.h"
#include "server/online/booking.h"

namespace server {

template <class Row>
static Row Completed(Row row, Call& call, const Totals& totals, const Looks& looks) {
    row.userId = totals.player;
    row.name = NameOf(call.database, totals.player);
    row.icon = looks.icon;
    row.degree = looks.degree;
    row.kyoku = totals.games;
    row.winning = totals.maxWinning;
    TellFigures(row, totals);
    return row;
}

wire::OnlineRankingDto OnlineRowOf(Call& call, data::GameType type, const Totals& totals) {
    const Looks looks = LooksOf(call, totals.player);
    const Rung rung = RungOf(call.database, totals.player, type);
    const wire::OnlineRankingDto own{.rate = float(rung.rate),
                                     .grade = rung.Grade(),
                                     .total_tensu = totals.tensu,
                                     .average_rank = totals.AverageRank(),
                                     .paid_battlepass = looks.paid,
                                     .hoju = totals.hoju,
                                     .average_hoju = totals.AverageHoju()};
    return Completed(own, call, totals, looks);
}

wire::GetsureiKaiRankingDto TournamentRowOf(Call& call, const Totals& totals) {
    const wire::GetsureiKaiRankingDto own{.rankAverage = totals.AverageRank(), .totalTensu = totals.tensu};
    return Completed(own, call, totals, LooksOf(call, totals.player));
}

}  // namespace server
