#include "rules/first_turn.h"

namespace rules {

int DrawsWithoutCall(const Match& match, const Seat& player) {
    int draws = 0;
    for (const PlayLog& log : match.playLog) {
        if (IsCall(log.playLogType)) return -1;
        draws += log.player == &player && log.playLogType == PlayLogType::Tsumo;
    }
    return draws;
}

}  // namespace rules
