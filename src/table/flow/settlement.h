#pragma once

#include "table/flow/hand_result.h"

namespace table {

class TableSeat;

// Who pays what when a hand worth `point` is won on a drawn tile. Shares are rounded up to full hundreds.
struct TsumoPay {
    int total = 0;
    int oya = 0;  // the dealer's share, 0 when the dealer wins
    int ko = 0;   // everybody else's
};
TsumoPay GetTsumoPayPoint(bool sanma, bool agariOya, int point);

// The order of seats everywhere: more points first, then the one who started nearer to the first dealer.
bool IsAhead(int pointA, rules::Fan chichaA, int pointB, rules::Fan chichaB);
bool SortPlayerByPlayerPoint(const TableSeat* a, const TableSeat* b);

// What the n-th gets on top at the end of the match; `setting` is the rule's value.
int Uma(int setting, int playerCount, std::size_t rank);

// The match's final result. The seats come in order of rank.
std::vector<HandResult::Seisan> Settle(const std::vector<const TableSeat*>& ranking, int umaSetting);

}  // namespace table
