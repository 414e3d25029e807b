#pragma once

#include <functional>
#include <optional>
#include <string>

#include "engine/object.h"

namespace data {
struct Store;
}

namespace app {

// A match that was interrupted and can go on.
struct SavedMatch {
    std::string description;  // "通常対局 東風戦 東一局 現状二位"
    bool getsureiMode = false;
    bool tofuMode = false;
    bool isSanmaMode = false;
    int eventId = 0;
};
std::optional<SavedMatch> InterruptedMatch(data::Store& store);
// A save that nobody can play is dropped. A tournament game that was set aside comes back once no other match is saved.
void SortSavedMatches(data::Store& store);
void SetAsideTournamentGame(data::Store& store);  // the next match would take its place

// What the title asks and tells about it. The callbacks run unless the owner has gone. The match can only wait if there
// is a `later`.
void OfferToResume(engine::Actor& owner, const SavedMatch& match, std::function<void()> resume,
                   std::function<void()> giveUp, std::function<void()> later);
void TellTournamentUnknown(engine::Actor& owner, std::function<void()> giveUp);
void TellTournamentOver(engine::Actor& owner);

}  // namespace app
