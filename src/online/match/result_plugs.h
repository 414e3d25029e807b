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
    // Once the values have been counted up, and a new grade has been seen. The record may be empty. `closed` is called
    // when the login bonus has gone.
    std::function<void(engine::Object& layer, const wire::CoinJson&, std::function<void()> closed)> loginBonus;
    // Last of all.
    std::function<void(engine::Object& layer, const wire::PiggyBankData&)> piggyBank;
};

}  // namespace online
