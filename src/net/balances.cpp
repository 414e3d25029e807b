#include "net/balances.h"

#include <algorithm>

#include "data/reading.h"
#include "engine/stage.h"
#include "net/client.h"

namespace net {

using wire::RewardType;

std::optional<int> Balances::Get(RewardType type) const {
    const auto found = balances.find(type);
    return found == balances.end() ? std::nullopt : found->second.total;
}

void Balances::Replace(RewardType type, int total) {
    Balance& balance = balances[type];
    const double asked = GetStage().Shared<Client>().AskedAt();
    if (asked >= balance.changed) balance = {total, asked, asked};
}

void Balances::Add(RewardType type, int amount) {
    Balance& balance = balances[type];
    const double asked = GetStage().Shared<Client>().AskedAt();
    if (!balance.total || asked < balance.asked) return;
    balance.total = data::Sum(*balance.total, amount);
    balance.changed = std::max(balance.changed, asked);
}

void Balances::Forget(RewardType type) { balances[type].total.reset(); }

Balances& BalancesOf(const engine::Actor& actor) { return actor.GetStage().Shared<Balances>(); }

}  // namespace net
