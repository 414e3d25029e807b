#pragma once

#include <memory>

#include "engine/object.h"
#include "online/ranking/league.h"

// The rankings of a league, over the running scene.
namespace online {

void OpenRankingPicker(engine::Actor& by, std::shared_ptr<League> league);
void OpenRanking(engine::Actor& by, std::shared_ptr<League> league, RankingType type, RankingTabType tab);
// The ranking that has prizes. If one waits it is handed out, over the ranking of the season before.
void OpenPickUp(engine::Actor& by, std::shared_ptr<League> league);

std::string PickUpTypeText(int pt);

}  // namespace online
