#pragma once

#include <vector>

#include "rules/ryukyoku.h"
#include "rules/seat.h"

namespace table {

class TableSeat;

// How a hand has ended, for everything that shows it. Points, honba and deposits of the match have moved on by then;
// what stands here is what the hand was played with.
struct HandResult {
    struct Win {
        const TableSeat* winner;  // its BestTensuInfo says why
        int winPlayerPointPlus = 0;
        int tsumibouPlus = 0;  // the part of it that is honba
        int kyotakuPlus = 0;   // the part of it that is deposits
    };
    enum class Label { None, Tenpai, Noten, NagashiMangan };
    struct PointChange {
        const TableSeat* player;
        int fromPoint = 0;
        int change = 0;
        Label label = Label::None;  // shown at the seat after a draw
    };
    struct Seisan {
        const TableSeat* player;
        int uma = 0;
        int seisanPoint = 0;  // the match's result, in thousands
    };

    // None: a draw. The first one stood next after the discarder and takes honba and deposits.
    std::vector<Win> winners;
    rules::AgariType agariType = rules::AgariType::Tsumo;
    rules::RyukyokuType ryukyokuType = rules::RyukyokuType::Normal;
    std::vector<PointChange> points;       // in the order of the screen
    std::vector<const TableSeat*> junban;  // in order of rank
    rules::Fan ba = rules::Fan::Ton;
    int kyoku = 1;
    int honba = 0;
    int kyotakuPoint = 0;
    bool shibariEncho = false;   // nobody has reached the target: another round is added
    bool shukyoku = false;       // the match has ended
    std::vector<Seisan> seisan;  // then: the final table in order of rank
    bool showUraDora = false;    // somebody has won in riichi
    bool watched = false;        // a replay, but no lesson: from here the way leads back, not on
};

}  // namespace table
