#pragma once

#include <functional>

#include "engine/object.h"
#include "wire/hub_records.h"
#include "wire/tickets.h"

namespace online {

// What the economy adds to the result of a ranked match: stage.Shared<ResultPlugs>()
// Its dialogs belong in `layer`, where they go with the table.
class ResultPlugs : public engine::Component {
public:
    // Once the player has seen the new values and a new grade. The record may be empty.
    std::function<void(engine::Object& layer, const wire::CoinJson&)> loginBonus = [](auto&&...) {};
    // Last of all.
    std::function<void(engine::Object& layer, const wire::PiggyBankData&)> piggyBank = [](auto&&...) {};
};

}  // namespace online
