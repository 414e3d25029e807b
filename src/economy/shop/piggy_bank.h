#pragma once

#include <string>

#include "engine/object.h"

namespace wire {
struct PiggyBankData;
}

// The bank that fills with every online game, for a limited time.
namespace economy {

std::string PiggyBankMarkText(const engine::Actor& by);  // its time left; empty while none runs
void AddPiggyBankRow(engine::Object& list);              // shows while one runs

// Neither opens without a bank, or if the catalogue lacks its entry.
void OpenPiggyBank(engine::Object& layer);
void AnimatePiggyBank(engine::Object& layer, const wire::PiggyBankData& afterGame);

}  // namespace economy
