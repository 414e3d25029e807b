#include "table/flow/settlement.h"

#include <array>

#include "rules/hai_utility.h"
#include "table/seat/table_seat.h"

namespace table {

TsumoPay GetTsumoPayPoint(bool sanma, bool agariOya, int point) {
    const auto share = [point](float part) { return rules::UpperCut(int(float(point) * part), 100); };
    if (agariOya) {
        const int payers = sanma ? 2 : 3;
        const int each = rules::UpperCut(int(float(point) / float(payers)), 100);
        return {each * payers, 0, each};
    }
    // With three players the missing seat's quarter is split between the two that pay.
    const TsumoPay pay{0, share(sanma ? 0.625f : 0.5f), share(sanma ? 0.375f : 0.25f)};
    return {pay.oya + pay.ko * (sanma ? 1 : 2), pay.oya, pay.ko};
}

bool IsAhead(int pointA, rules::Fan chichaA, int pointB, rules::Fan chichaB) {
    return pointA != pointB ? pointA > pointB : chichaA < chichaB;
}

bool SortPlayerByPlayerPoint(const TableSeat* a, const TableSeat* b) {
    return IsAhead(a->Point(), a->chicha, b->Point(), b->chicha);
}

int Uma(int setting, int playerCount, std::size_t rank) {
    static constexpr std::array four{2000, 1000, -1000, -2000}, three{2000, 0, -2000, 0};
    return setting * (playerCount == 3 ? three : four).at(rank);
}

std::vector<HandResult::Seisan> Settle(const std::vector<const TableSeat*>& ranking, int umaSetting) {
    constexpr int returnPoint = 30000;  // whatever the match started with
    std::vector<HandResult::Seisan> table;
    int others = 0;
    for (std::size_t i = 0; i < ranking.size(); i++) {
        const int uma = Uma(umaSetting, int(ranking.size()), i);
        table.push_back({ranking[i], uma, (ranking[i]->Point() + uma - returnPoint) / 1000});
        if (i > 0) others += table[i].seisanPoint;
    }
    table[0].seisanPoint = -others;  // and what rounding left over
    return table;
}

}  // namespace table
