#pragma once

#include <vector>

#include "wire/battle_pass.h"

// What follows from the server's record of the season pass. `now` is engine::Clock::Uptime().
namespace economy {

using PassLevel = wire::BattlePassMstLevelDto;
using PassReward = wire::BattlePassRewardDto;
using PassRewards = std::vector<PassReward>;

enum class RewardState {
    Unachieved,
    Lock,  // not for this player, at any level
    Complete,
    CompleteOr,  // one of several on its level and track
    Acquired,
};

// The rewards of one level. Both are empty unless it has exactly two tracks.
struct LevelRewards {
    PassRewards paid, free;
};

// All that the additional levels give of one kind.
struct OverReward {
    int item_type;
    int reached, free, paid;
    bool operator==(const OverReward&) const = default;
};

class PassRecord : public wire::BattlePassJson {
public:
    explicit PassRecord(wire::BattlePassJson reply) : BattlePassJson(std::move(reply)) {}

    bool IsActive() const { return userData && userData->season_id > 0; }
    bool IsPaid() const { return IsActive() && userData->paid > 0; }
    int Rate() const { return userData ? userData->rate : 0; }
    wire::BattlePassSeasonDto Season() const { return OrEmpty(battlePassSeasonData); }
    double RestTime(double now) const { return restData.GetRest(Season().endDateTimeSpan, now); }

    // The last row, in the server's order, that the points reach; below all of them a level 0.
    PassLevel GetNowLevel(int userRate) const;
    int Level() const { return GetNowLevel(Rate()).battlepass_level; }
    std::vector<PassLevel> NormalLevels() const;
    int ReachedRows() const;  // of the normal levels

    PassRewards RewardsOf(int level) const;
    LevelRewards TracksOf(int level) const;
    std::vector<OverReward> OverRewards() const;

    PassRewards GetAbleRewardList() const;  // what can be taken now
    RewardState StateOf(const PassReward& reward) const;
    PassRewards ReachedButLocked() const;  // what the paid track would give at once

private:
    bool IsTaken(const PassReward& reward) const;
    bool CanTake(const PassReward& reward) const;
};

bool IsIconOrDegree(const PassReward& reward);  // its volume is an id
bool IsTimeTicket(const PassReward& reward);    // its volume is in seconds

// Amounts summed by kind; then the icons and titles, one by one.
PassRewards Summary(const PassRewards& rewards);

using PassGains = std::vector<wire::BattlePassRateGetDto>;
int SumOf(const PassGains& gains);
int Before(int rate, int gain);        // the points without that gain
void MergePaidGain(PassGains& gains);  // the extra of the paid track shows as a part of taking part

}  // namespace economy
