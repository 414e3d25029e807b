#pragma once

#include "data/match_kind.h"
#include "engine/object.h"

// The dialogs that explain online play. They tell of the season that is held when they open.
namespace online {

class Home;

void OpenOnlineHelp(engine::Actor& by, bool sanma);
void OpenGradeHelp(engine::Actor& by, data::GameType type);
void OpenRoomConditions(Home& home, data::GameType type);

}  // namespace online
