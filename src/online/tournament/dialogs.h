#pragma once

#include "engine/object.h"

// The small dialogs of the tournament's screen.
namespace online {

void OpenTournamentHelp(engine::Actor& by);
void OpenTicketGetDialog(engine::Actor& by, int getT, int getH);  // east-only and half-game tickets
void OpenMiniProfile(engine::Actor& by);                          // the games that this device has counted

}  // namespace online
