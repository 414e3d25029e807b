#pragma once

#include <map>
#include <optional>

#include "engine/object.h"
#include "wire/rewards.h"

namespace net {

// What the player has on the server: stage.Shared<Balances>()
// It counts coins, ticket pieces, the tickets of both lengths, icon points and title points. A total in a reply
// replaces what was known before, and what the server has granted or taken adds to it, unless the total of a later
// request has come first: it knows better.
class Balances : public engine::Component {
public:
    std::optional<int> Get(wire::RewardType type) const;  // none until the server has told it
    void Replace(wire::RewardType type, int total);
    void Add(wire::RewardType type, int amount);  // nothing where no total is known: the next one will have it
    void Forget(wire::RewardType type);

private:
    struct Balance {
        std::optional<int> total;
        double asked = 0;    // when the total was
        double changed = 0;  // the same of the newest reply that has changed it since
    };
    // Points are shown as 0 before the server is asked for them.
    std::map<wire::RewardType, Balance> balances{{wire::RewardType::IconPoint, {0}},
                                                 {wire::RewardType::DegreePoint, {0}}};
};

Balances& BalancesOf(const engine::Actor& actor);

}  // namespace net
