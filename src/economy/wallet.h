#pragma once

#include <initializer_list>
#include <optional>

#include "engine/object.h"
#include "net/question.h"
#include "wire/icons.h"
#include "wire/rewards.h"
#include "wire/tickets.h"

namespace economy {

using wire::RewardType;

struct Reward {
    RewardType type;
    int amount;
    bool operator==(const Reward&) const = default;
};

// What the shops know of what the player has: stage.Shared<Wallet>()
// Whatever is counted lies in net::Balances.
class Wallet : public engine::Component {
public:
    Wallet();

    // False, and nothing changes, if it is of none of the kinds that the caller may grant. What the game holds no copy
    // of is left to the next reply. Pass points are in the pass's own state already.
    bool Grant(Reward reward, std::initializer_list<RewardType> kinds);

    void Keep(const wire::TicketJson& record);
    std::optional<wire::TicketJson> TicketJson;  // the last one that came
    net::Question ticketRecord;                  // brings it, and the coins

    // For as long as the scene runs in which they were loaded.
    std::optional<wire::IconJson> iconJson;
    std::optional<wire::DegreeJson> degreeJson;
    void ForgetLists() {
        iconJson.reset();
        degreeJson.reset();
    }

    int iconTab = 0;  // on which the icon shop opens

protected:
    void OnCreated() override;

private:
    void ExtendTimeTicket(RewardType type, int seconds);
};

Wallet& WalletOf(const engine::Actor& actor);

}  // namespace economy
