#pragma once

#include <functional>

#include "data/match_kind.h"
#include "engine/object.h"
#include "online/ranking/profile.h"
#include "online/ranking/ranking_entry.h"

namespace online {

// Where the figures of a profile lead in which its player is ranked.
struct ProfileLinks {
    std::function<void(records::RankingType)> open;
    records::RankingType shown = records::RankingType::None;  // this one leads nowhere
};

void OpenProfileDialog(engine::Actor& by, const Profile& profile, ProfileLinks links = {});

// Asks the server under the loading indicator, and shows the profile if it comes: by.Start(OpenOnlineProfile(...))
engine::Routine OpenOnlineProfile(engine::Actor& by, RankingEntry of, data::GameType type, ProfileLinks links = {});

}  // namespace online
