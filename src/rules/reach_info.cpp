#include "rules/reach_info.h"

#include <bitset>
#include <utility>

#include "rules/furiten.h"

namespace rules {

IDCount GetUnOpenhaiCount(const Match& match, const Seat& player) {
    IDCount unseen{};
    for (const HaiData* kind : match.models.HaiTypeList()) unseen[std::size_t(kind->id)] = 4;

    // A called tile is among its owner's discards and in the caller's meld: it counts once.
    std::bitset<256> seen;
    auto see = [&](HaiSpan tiles) {
        for (const HaiData* t : tiles) {
            if (seen[std::uint8_t(t->originalID)]) continue;
            seen.set(std::uint8_t(t->originalID));
            unseen[std::size_t(t->id)]--;
        }
    };
    see(player.GetAllTeHai());
    for (const Seat* seat : match.seats) {
        see(seat->daHaiAllList);
        for (const Mentsu& m : seat->furo) see(m.HaiList());
    }
    see(match.doraHyoujiHaiList);
    return unseen;
}

std::optional<std::pair<HaiData*, MachiList>> GetBestTenpaiDahai(const Match& match, const Seat& player) {
    const IDCount unseen = GetUnOpenhaiCount(match, player);
    const HaiList hand = player.GetAllTeHai();
    std::array<bool, HaiKindLength> handled{};
    std::optional<std::pair<HaiData*, MachiList>> best;
    int bestScore = 0;
    for (HaiData* dahai : GetReachMoveAble(hand, player.furo)) {
        if (std::exchange(handled[std::size_t(dahai->id)], true)) continue;
        MachiList machi = GetMachiList(match.models, hand, player.furo, dahai);
        const std::vector<int> ids = MachiIds(machi);
        if (ids.empty()) continue;
        int score = DahaiFuritenCheck(player, ids, dahai).empty() ? 0 : -100;
        for (const int id : ids) score += unseen[std::size_t(id)];
        if (best && score <= bestScore) continue;
        best.emplace(dahai, std::move(machi));
        bestScore = score;
    }
    return best;
}

}  // namespace rules
