#include "rules/ryukyoku.h"

#include <algorithm>
#include <bitset>

#include "rules/first_turn.h"

namespace rules {

bool SuFuRenda(const Match& match) {
    if (!match.currentPlayer || match.currentPlayer->fan != Fan::Pe) return false;
    const HaiData* first = nullptr;
    int discards = 0;
    for (const PlayLog& log : match.playLog) {
        if (IsCall(log.playLogType)) return false;
        if (log.playLogType != PlayLogType::Dahai) continue;
        if (!first) first = log.hai;
        if (log.hai->haiType != HaiType::FanPai || log.hai->id != first->id) return false;
        discards++;
    }
    return discards == 4;
}

bool KyushuKyuhai(const Match& match, const Seat& player) {
    return IsFirstDraw(match, player) && IsKyushuKyuhai(player);
}

bool IsKyushuKyuhai(const Seat& player) {
    std::bitset<HaiKindLength> kinds;
    for (const HaiData* hai : player.GetAllTeHai())
        if (IsYaochu(*hai)) kinds.set(std::size_t(hai->id));
    return kinds.count() >= 9;
}

bool SukanNagare(const Match& match) {
    int kans = 0, owners = 0;
    for (const Seat* seat : match.seats) {
        const auto own = std::ranges::count_if(seat->furo, [](const Mentsu& m) { return m.Is(MentsuType::Kantsu); });
        kans += int(own);
        owners += own > 0;
    }
    return owners >= 2 && kans >= 4;
}

}  // namespace rules
