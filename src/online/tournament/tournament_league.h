#pragma once

#include <memory>

#include "online/ranking/league.h"

namespace online {

std::shared_ptr<League> TournamentLeague(engine::Stage& stage, bool tofuMode);

}  // namespace online
