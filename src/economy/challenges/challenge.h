#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "data/challenge_type.h"
#include "economy/wallet.h"

namespace economy {

// How far a challenge has come. The game alone counts it, and keeps it on the device.
struct DailyChallengeFrontData {
    int id = 0;
    int progress = 0;
    int playCount = 0;  // ranked matches begun while it was held
    bool operator==(const DailyChallengeFrontData&) const = default;
};

// "5%3%7$9%0%2". A damaged record reads as zeros, which belong to no challenge.
std::vector<DailyChallengeFrontData> ReadFrontData(std::string_view text);
std::string ToText(const std::vector<DailyChallengeFrontData>& records);

// A daily or a weekly one.
struct Challenge {
    int id = 0;
    data::DailyChallengeType challengeType{};
    int number = 0;  // how often; for some kinds, how much at once
    std::vector<Reward> rewards{};
    int progress = 0;
    int playCount = 0;

    int ProgressMax() const;
    bool IsClear() const { return progress >= ProgressMax(); }
    std::string GetTitle() const;  // empty for an unknown kind
};

}  // namespace economy
