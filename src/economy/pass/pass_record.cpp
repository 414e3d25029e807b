#include "economy/pass/pass_record.h"

#include <algorithm>
#include <functional>
#include <limits>
#include <map>

#include "data/reading.h"
#include "wire/rewards.h"

namespace economy {
namespace {

using std::ranges::any_of;

template <class Row>
std::vector<Row> Those(const std::vector<Row>& rows, auto holds) {
    std::vector<Row> found;
    std::ranges::copy_if(rows, std::back_inserter(found), holds);
    return found;
}

int VolumeOf(const PassRewards& rewards) {
    int sum = 0;
    for (const PassReward& reward : rewards) sum = data::Sum(sum, reward.item_volume);
    return sum;
}

bool IsOnPaidTrack(const PassReward& reward) { return reward.paid > 0; }

}  // namespace

PassLevel PassRecord::GetNowLevel(int userRate) const {
    PassLevel reached{.season_id = Season().id};
    for (const PassLevel& level : battlePassMstLevelList)
        if (level.reach_rate <= userRate) reached = level;
    return reached;
}

std::vector<PassLevel> PassRecord::NormalLevels() const {
    return Those(battlePassMstLevelList, [](const PassLevel& level) { return level.additional <= 0; });
}

int PassRecord::ReachedRows() const {
    const auto reached = std::ranges::count_if(
        battlePassMstLevelList, [now = Level()](const PassLevel& level) { return level.battlepass_level <= now; });
    return int(std::min(reached, std::ssize(NormalLevels())));
}

PassRewards PassRecord::RewardsOf(int level) const {
    return Those(battlePassRewardList, [level](const PassReward& reward) { return reward.get_level == level; });
}

LevelRewards PassRecord::TracksOf(int level) const {
    std::map<int, PassRewards> tracks;
    for (const PassReward& reward : RewardsOf(level)) tracks[reward.paid].push_back(reward);
    if (tracks.size() != 2) return {};
    return {tracks.rbegin()->second, tracks.begin()->second};
}

std::vector<OverReward> PassRecord::OverRewards() const {
    const PassRewards additional = Those(battlePassRewardList, [this](const PassReward& reward) {
        return any_of(battlePassMstLevelList, [&reward](const PassLevel& level) {
            return level.additional > 0 && level.battlepass_level == reward.get_level;
        });
    });
    std::vector<OverReward> kinds;
    for (const PassReward& first : additional) {
        const int kind = first.item_type;
        const PassRewards all = Those(additional, [kind](const PassReward& one) { return one.item_type == kind; });
        const PassRewards paid = Those(all, IsOnPaidTrack), free = Those(all, std::not_fn(IsOnPaidTrack));
        if (paid.empty() || free.empty() || std::ranges::count(kinds, kind, &OverReward::item_type) > 0) continue;
        const PassRewards reached =
            Those(free, [now = Level()](const PassReward& one) { return one.get_level <= now; });
        kinds.push_back({kind, VolumeOf(reached), VolumeOf(free), VolumeOf(paid)});
    }
    return kinds;
}

bool PassRecord::IsTaken(const PassReward& reward) const {
    return std::ranges::count(battlePassGetRewardList, reward.id, &wire::BattlePassGetRewardDto::reward_id) > 0;
}

bool PassRecord::CanTake(const PassReward& reward) const {
    if (!userData || reward.get_level > Level() || IsTaken(reward)) return false;
    if (IsPaid()) return true;
    return !IsOnPaidTrack(reward) &&
           !any_of(RewardsOf(reward.get_level), [this](const PassReward& other) { return IsTaken(other); });
}

PassRewards PassRecord::GetAbleRewardList() const {
    return Those(battlePassRewardList, [this](const PassReward& reward) { return CanTake(reward); });
}

RewardState PassRecord::StateOf(const PassReward& reward) const {
    if (IsTaken(reward)) return RewardState::Acquired;
    const PassRewards block =
        Those(RewardsOf(reward.get_level), [&reward](const PassReward& other) { return other.paid == reward.paid; });
    if (CanTake(reward)) return block.size() > 1 ? RewardState::CompleteOr : RewardState::Complete;
    const bool isLevelGot = any_of(block, [this](const PassReward& other) { return IsTaken(other); });
    return !IsPaid() && (IsOnPaidTrack(reward) || isLevelGot) ? RewardState::Lock : RewardState::Unachieved;
}

// Only what the track shows.
PassRewards PassRecord::ReachedButLocked() const {
    PassRewards locked;
    for (const PassLevel& level : NormalLevels()) {
        if (level.battlepass_level > Level()) continue;
        const LevelRewards tracks = TracksOf(level.battlepass_level);
        for (const PassRewards* track : {&tracks.paid, &tracks.free})
            for (const PassReward& reward : *track)
                if (StateOf(reward) == RewardState::Lock) locked.push_back(reward);
    }
    return locked;
}

bool IsIconOrDegree(const PassReward& reward) {
    return reward.item_type == int(wire::RewardType::Icon) || reward.item_type == int(wire::RewardType::Degree);
}

bool IsTimeTicket(const PassReward& reward) {
    return reward.item_type == int(wire::RewardType::FreeTimeTicket) ||
           reward.item_type == int(wire::RewardType::RPUpTimeTicket);
}

PassRewards Summary(const PassRewards& rewards) {
    PassRewards summary;
    for (const PassReward& reward : Those(rewards, std::not_fn(IsIconOrDegree))) {
        const auto same = std::ranges::find(summary, reward.item_type, &PassReward::item_type);
        if (same == summary.end())
            summary.push_back(reward);
        else
            same->item_volume = data::Sum(same->item_volume, reward.item_volume);
    }
    std::ranges::copy_if(rewards, std::back_inserter(summary), IsIconOrDegree);
    return summary;
}

int SumOf(const PassGains& gains) {
    int sum = 0;
    for (const auto& gain : gains) sum = data::Sum(sum, gain.get_rate);
    return sum;
}

void MergePaidGain(PassGains& gains) {
    using enum wire::BattlePassRateGetType;
    const auto paid = std::ranges::find(gains, Paid, &wire::BattlePassRateGetDto::type);
    const auto join = std::ranges::find(gains, Join, &wire::BattlePassRateGetDto::type);
    if (paid == gains.end()) return;
    if (join == gains.end()) {
        paid->type = Join;
    } else {
        join->get_rate = data::Sum(join->get_rate, paid->get_rate);
        gains.erase(paid);
    }
}

int Before(int rate, int gain) { return data::Sum(rate, -std::max(gain, -std::numeric_limits<int>::max())); }

}  // namespace economy
