#pragma once

#include <string>

#include "server/call.h"
#include "server/hub/hub_accounts.h"

// What call.player can look back on of ranked matches: the day of the first, the statistics, the latest hands.
namespace server {

void RememberStart(Call& call, data::GameType type);
void RememberMatch(Call& call, data::GameType type, const Standing& standing);
std::string StatisticsOf(Call& call, bool sanma);  // in the text in which statistics are transferred

}  // namespace server
