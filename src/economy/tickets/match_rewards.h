#pragma once

#include <optional>

#include "data/features.h"
#include "engine/object.h"

namespace economy {

// What matches against the computer earn: stage.Shared<MatchRewards>()
// It is claimed as a match is booked, for the window may be closed before the final ranks are seen, and reaches the
// wallet whenever it comes.
class MatchRewards : public engine::Component, public data::Rewards {
public:
    void MatchEnds(const data::MatchKind& match, int userRank) override;

    struct Earned {
        int pieces = 0, coins = 0;
    };
    std::optional<Earned> untold;  // by all matches since the player was last told

protected:
    void OnCreated() override;
};

}  // namespace economy
