#pragma once

#include <chrono>
#include <functional>
#include <optional>

#include "economy/pass/pass_record.h"
#include "engine/object.h"
#include "engine/signal.h"

namespace economy {

// The season pass for as long as the game runs: stage.Shared<HeldPass>()
// The online home loads it. The game never computes points: it shows what the server says.
class HeldPass : public engine::Component {
public:
    std::optional<PassRecord> BattlePassJson;  // nothing before the first load, and after the season's end

    bool IsActive() const { return BattlePassJson && BattlePassJson->IsActive(); }
    bool IsPaid() const { return BattlePassJson && BattlePassJson->IsPaid(); }

    // The player's state as another reply tells it. Without one, or without a season, nothing changes.
    void SetUserData(const std::optional<wire::BattlePassSeasonUserDataDto>& userData) {
        if (userData && IsActive()) BattlePassJson->userData = userData;
    }
    // Send an amount that the held state already counts, and the home's gauge runs over it.
    engine::Subject<int> pointsGained;

    // `result` hears whether a record is held for use, also after its screen has gone. The server's settings may
    // ask to keep one that is younger than ten minutes, unless the load is forced.
    void GetSeason(bool forceLoad, std::function<void(bool)> result);

    // What the screens of the pass remember from one visit to the next.
    std::optional<std::chrono::system_clock::time_point> GetSeasonTime;  // of the last load that did not fail
    int NoticeFilterHash = -1;  // the level at which the large notice of waiting rewards was answered
    int OrHelpLevel = -1;       // where the choice between two rewards is explained

private:
    std::string loadedFor;  // a transfer changes who the player is
};

HeldPass& PassOf(const engine::Actor& actor);

}  // namespace economy
