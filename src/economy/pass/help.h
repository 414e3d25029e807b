#pragma once

#include "engine/object.h"
#include "online/home/explanations.h"

namespace economy {

void OpenBattlePassHelp(engine::Actor& by);
void OpenBattlePassChartHelp(engine::Actor& by);

// A picture with a heading and a sentence, on a card.
void AddTopic(engine::Object& parent, const online::Topic& topic);

}  // namespace economy
