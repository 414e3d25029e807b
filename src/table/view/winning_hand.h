#pragma once

#include <string>
#include <vector>

#include "rules/hai.h"
#include "rules/mentsu.h"
#include "table/flow/hand_result.h"

namespace table {

class TableSeat;

// A place in a row of tiles: one tile, or a called one with the fourth of an added kan above it.
struct HandColumn {
    rules::HaiList hai;     // the lowest one first
    bool sideways = false;  // taken by a call
    bool begins = false;    // the first one of its meld
    int dora = 0;           // how many dora lie here
};

// Meld by meld, the called ones as they lie on the table; at the end, alone, the winning tile. It is taken from the
// meld that the counted wait names, whichever of two equal tiles was really the last one.
std::vector<HandColumn> LayOutHand(const TableSeat& winner);
std::vector<HandColumn> LayOutMeld(const TableSeat& owner, const rules::Mentsu& meld);

struct ResultLine {
    std::string name, value;  // both empty: a gap
    int han = 0;
};
// Each yaku with its han, all dora together, then what else the winner takes.
std::vector<ResultLine> ResultLines(const HandResult& result, const HandResult::Win& win);

}  // namespace table
