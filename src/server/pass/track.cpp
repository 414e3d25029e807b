#include "server/pass/track.h"

#include "server/economy/wallet.h"

namespace server {
namespace {

using enum RewardType;

constexpr int Levels = NormalLevels + AdditionalLevels, Minute = 60;

// A season gives one of the pass's own icons and two of its titles, and the next season the following ones. The amount
// of a title says which of the two it is.
struct Item {
    RewardType type{};
    int amount = 0;
};
constexpr struct {
    Item paid, free, orFree{};
} track[Levels] = {
    {{Coin, 300}, {Coin, 100}},
    {{IconPoint, 30}, {IconPoint, 10}},
    {{DegreePoint, 30}, {DegreePoint, 10}},
    {{FreeTimeTicket, 60 * Minute}, {Coin, 100}},
    {{Degree, 1}, {IconPoint, 20}, {DegreePoint, 20}},
    {{Coin, 300}, {RPUpTimeTicket, 30 * Minute}},
    {{IconPoint, 30}, {Coin, 100}},
    {{DegreePoint, 30}, {IconPoint, 10}},
    {{RPUpTimeTicket, 60 * Minute}, {DegreePoint, 10}},
    {{IconPoint, 100}, {Coin, 300}, {FreeTimeTicket, 60 * Minute}},
    {{Coin, 400}, {Coin, 150}},
    {{IconPoint, 40}, {IconPoint, 15}},
    {{DegreePoint, 40}, {DegreePoint, 15}},
    {{FreeTimeTicket, 90 * Minute}, {Coin, 150}},
    {{Coin, 1000}, {IconPoint, 30}, {DegreePoint, 30}},
    {{Coin, 400}, {RPUpTimeTicket, 30 * Minute}},
    {{IconPoint, 40}, {Coin, 150}},
    {{DegreePoint, 40}, {IconPoint, 15}},
    {{RPUpTimeTicket, 90 * Minute}, {DegreePoint, 15}},
    {{DegreePoint, 100}, {Coin, 500}, {FreeTimeTicket, 90 * Minute}},
    {{Coin, 500}, {Coin, 200}},
    {{IconPoint, 50}, {IconPoint, 20}},
    {{DegreePoint, 50}, {DegreePoint, 20}},
    {{FreeTimeTicket, 120 * Minute}, {Coin, 200}},
    {{Coin, 1500}, {IconPoint, 40}, {DegreePoint, 40}},
    {{Coin, 500}, {RPUpTimeTicket, 60 * Minute}},
    {{IconPoint, 50}, {Coin, 200}},
    {{DegreePoint, 50}, {IconPoint, 20}},
    {{RPUpTimeTicket, 120 * Minute}, {DegreePoint, 20}},
    {{Coin, 3000}, {Icon}, {Degree, 0}},

    {{Coin, 300}, {Coin, 100}},
    {{IconPoint, 30}, {IconPoint, 10}},
    {{Coin, 300}, {Coin, 100}},
    {{DegreePoint, 30}, {DegreePoint, 10}},
    {{Coin, 600}, {Coin, 200}},
};

// The first match brings the first level.
int ReachRate(int level) {
    if (level == 0) return 0;
    return ReachRate(level - 1) + (level == 1              ? 20
                                   : level <= 5            ? 40
                                   : level <= 15           ? 60
                                   : level <= NormalLevels ? 80
                                                           : 100);
}

int VolumeOf(Item item, int season) {
    if (item.type == Icon) return PassIcons[std::size_t(season) % std::size(PassIcons)];
    if (item.type == Degree) return PassDegrees[std::size_t(2 * season + item.amount) % std::size(PassDegrees)];
    return item.amount;
}

}  // namespace

int PassSeasonOf(const Call& call) { return call.RunningSeason().id - 61; }

std::vector<wire::BattlePassMstLevelDto> PassLevels(int season) {
    std::vector<wire::BattlePassMstLevelDto> levels;
    for (int level = 1; level <= Levels; level++)
        levels.push_back({season, level, ReachRate(level), level > NormalLevels});
    return levels;
}

std::vector<wire::BattlePassRewardDto> PassRewards(int season) {
    std::vector<wire::BattlePassRewardDto> rewards;
    for (int level = 1; level <= Levels; level++) {
        const auto& [paid, free, orFree] = track[level - 1];
        int place = 0;
        for (const Item item : {paid, free, orFree}) {
            if (item.type != RewardType())
                rewards.push_back({season * 1000 + level * 10 + place, season, place == 0, level, int(item.type),
                                   VolumeOf(item, season)});
            place++;
        }
    }
    return rewards;
}

int PassLevelAt(int points) {
    int level = 0;
    while (level < Levels && ReachRate(level + 1) <= points) level++;
    return level;
}

}  // namespace server
