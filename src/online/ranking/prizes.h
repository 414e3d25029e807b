#pragma once

#include <optional>
#include <string_view>

#include "engine/widgets.h"
#include "wire/rankings.h"
#include "wire/rewards.h"

// What rankings pay.
namespace online {

using Prize = wire::MstPickUpRankingRewardSmall;
constexpr Prize CoinPrize(int coins) { return {.rt = int(wire::RewardType::Coin), .rn = coins}; }

// A prize's picture and its amount; hidden while it shows none.
class PrizeTag : public engine::Row {
public:
    PrizeTag();
    PrizeTag(const PrizeTag&) = delete;
    void Show(const std::optional<Prize>& prize);

private:
    engine::Image* rewardImage;
    engine::Text* rewardNum;
};

void AddPrizeRow(engine::Object& table, std::string_view ranks, int firstRank, const Prize& prize);
void OpenRewardViewDialog(engine::Actor& by, const wire::List<Prize>& brackets);  // not for an empty table

void AnnouncePrize(engine::Actor& by, std::string_view message, const Prize& prize);
// Announces the player's own prize, if there is one, and adds it to the balances.
bool RewardCheck(engine::Actor& by, const std::optional<Prize>& prize, int myRank, std::string_view rankingName);

}  // namespace online
