#pragma once

#include "engine/object.h"

namespace online {

// Asks the server whether online play is open to this player now, under the loading indicator, and says so if it is
// not. Both the way into the home and the start of each match lead through it.
engine::Task<bool> PassGate(engine::Actor& screen);

inline constexpr double TimeToRead = 3;  // seconds, for a message that goes by itself
void SendToTitle(engine::Actor& screen, const std::string& why);

// The match that the player meant to come back to: its room is forgotten.
void TellMatchHasEnded(engine::Actor& screen);

enum class BanType { Online = 1, Other };
void OpenBanWarning(engine::Actor& screen, BanType type);

}  // namespace online
