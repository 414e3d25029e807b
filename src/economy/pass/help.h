#pragma once

#include "engine/object.h"

namespace economy {

void OpenBattlePassHelp(engine::Actor& by);
void OpenBattlePassChartHelp(engine::Actor& by);

// A picture with a heading and a sentence, on a card.
struct PassTopic {
    const char *picture, *heading, *text;
};
void AddTopic(engine::Object& parent, const PassTopic& topic);

}  // namespace economy
