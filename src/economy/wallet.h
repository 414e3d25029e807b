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

// The game's copy of what the player has on the server: stage.Shared<Wallet>()
// One rule holds: a total in a reply replaces, unless a newer one came first, and a grant or a spend that the server
// has accepted adds.
class Wallet : public engine::Component {
public:
    Wallet();

    // None until the server has told it, and for a kind that is not counted.
    std::optional<int> Balance(RewardType type) const;
    void Replace(RewardType type, int total);
    int Keep(const wire::TicketJson& record);  // returns the pieces that it has brought

    // False, and nothing changes, if it is of none of the kinds that the caller may grant. What the game holds no copy
    // of is left to the next reply. Pass points are in the pass's own state already.
    bool Grant(Reward reward, std::initializer_list<RewardType> kinds);
    void Spend(RewardType type, int price);

    std::optional<wire::TicketJson> TicketJson;  // the last one that came
    net::Question ticketRecord;                  // brings it, and the coins

    // For as long as the scene runs in which they were loaded.
    std::optional<wire::IconJson> iconJson;
    std::optional<wire::DegreeJson> degreeJson;
    void ForgetLists() {
        iconJson.reset();
        degreeJson.reset();
    }

protected:
    void OnCreated() override;

private:
    void ExtendTimeTicket(RewardType type, int seconds);
    bool IsNewsOfPieces();

    double piecesAsked = 0;  // when the last total was asked for
};

Wallet& WalletOf(const engine::Actor& actor);

}  // namespace economy
