#pragma once

#include "server/database.h"

// Each player's tickets for the tournament, east-only and half game apart.
namespace server {

int TicketsOf(Database& database, int player, bool tofuMode);
// Both return the new balance. Of granted ones the tournament's screen tells at the player's next visit.
int AddTickets(Database& database, int player, bool tofuMode, int tickets);
int GrantTickets(Database& database, int player, bool tofuMode, int tickets);
int TakeGrantedTickets(Database& database, int player, bool tofuMode);  // those that the player has not been told of

}  // namespace server
