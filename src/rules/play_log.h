#pragma once

#include <string>

#include "rules/hai.h"

namespace rules {

struct Seat;

// 1 to 8 equal the NakiType of the same name, so that a meld's type is logged as it is.
enum class PlayLogType {
    Tsumo = -1,
    Dahai = 0,
    Chi = 1,
    Pon = 2,
    AnKan = 3,
    DaiMinKan = 4,
    KaKan = 5,
    Reach = 6,
    TsumoAgari = 7,
    Ron = 8,
    RonCancel = 9,            // declined an offered ron
    RonReachImpossible = 10,  // in riichi, the tile completes the hand, but it may not win on it
};

inline bool IsCall(PlayLogType type) { return type >= PlayLogType::Chi && type <= PlayLogType::KaKan; }

// One event of the running hand. The order of events decides furiten after riichi, first-turn yaku and abortive draws.
struct PlayLog {
    PlayLogType playLogType;
    HaiData* hai;
    const Seat* player;

    std::string Print() const;  // a line of the debug log
};

}  // namespace rules
