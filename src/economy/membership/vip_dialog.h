#pragma once

#include <optional>

#include "economy/shop/induction.h"

namespace economy {

// What a membership gives, and until when it is held. Both first fetch the legal texts, once in a run.
void OpenVipDialog(engine::Actor& by, data::GameType type, std::optional<Induction> prompt = {});
void OpenVipInductionDialog(engine::Actor& by, Induction prompt);

void AddVipPanels(engine::Object& list);  // of the coin shop

}  // namespace economy
