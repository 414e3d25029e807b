#pragma once

#include <optional>
#include <span>

#include "data/match_kind.h"
#include "engine/object.h"

// The dialogs that explain online play. They tell of the season that is held when they open.
namespace online {

class Home;

struct Topic {
    const char *picture, *heading, *text;
};
void AddTopics(engine::Object& page, std::span<const Topic> topics);  // a card for each

void OpenOnlineHelp(engine::Actor& by, std::optional<bool> sanma = {});  // else the tab that was read last
void OpenGradeHelp(engine::Actor& by, data::GameType type);
void OpenRoomConditions(Home& home, data::GameType type);

}  // namespace online
