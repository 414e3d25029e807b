// What always holds, wherever a hand comes from: a live match, a record, a lesson or the server.
#include <algorithm>
#include <numeric>

#include "table/flow/mahjong_manager.h"

namespace table {

using namespace rules;

void MahjongManager::CheckInvariants() {
    const auto sum = [](const std::vector<int>& points, int deposits) {
        return std::accumulate(points.begin(), points.end(), deposits);
    };
    const int before = sum(match.reproduction.playerPoint, match.reproduction.kyotakuPoint);
    const int now = sum(match.playerPoint, match.kyotakuPoint);
    if (now != before) Report("Points and deposits were " + std::to_string(before) + " and are " + std::to_string(now));
    if (!EveryTileIsInOnePlace()) Report("A tile is missing, or in two places");
}

bool MahjongManager::EveryTileIsInOnePlace() const {
    HaiList found = yama;
    const auto add = [&found](HaiSpan list) { found.insert(found.end(), list.begin(), list.end()); };
    for (const PlayerBase* player : players) {
        add(player->GetAllTeHai());
        for (const Mentsu& meld : player->furo) add(meld.HaiList());
        for (const KawaHai& discard : player->Kawa())
            if (!discard.called) found.push_back(discard.hai);
    }
    std::ranges::sort(found);
    return std::ranges::equal(found, tiles, {}, {}, [](const HaiData& tile) { return &tile; });
}

}  // namespace table
