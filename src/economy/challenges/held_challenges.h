#pragma once

#include <cstdint>

#include "data/features.h"
#include "economy/challenges/challenge_set.h"
#include "wire/challenges.h"

namespace economy {

// How often a daily challenge may still be changed today.
struct DailyChanges {
    int used = 0;
    int dailyFreeChangeMax = 0;
    int dailyVideoChangeMax = 0;

    std::int64_t Left() const { return std::int64_t(dailyFreeChangeMax) + dailyVideoChangeMax - used; }
    bool ChengeAble() const { return Left() > 0; }
    bool ChengeVideo() const { return used >= dailyFreeChangeMax; }
};

// Both sets for as long as the game runs, and the calls about them: stage.Shared<HeldChallenges>()
// What a reply brings is booked here, whether or not a screen still waits for it.
class HeldChallenges : public engine::Component, public data::Challenges {
public:
    const std::optional<ChallengeSet>& Of(Period period) const { return sets[std::size_t(period)]; }
    bool IsLoaded() const { return sets[0] && sets[1]; }
    bool HasCleared(Period period) const { return Of(period) && Of(period)->IsCompleteContaion(); }
    const DailyChanges& Changes() const { return changes; }
    const std::optional<wire::MstSaleWeeklyDto>& WeeklyOffer() const { return weeklyOffer; }

    // Each tells of a failure with nothing. For a challenge that is not in the set, nothing is sent.
    using Paid = std::function<void(std::optional<std::vector<Reward>>)>;
    using Changed = std::function<void(std::optional<DailyChanges>)>;
    void Load(std::function<void(bool success)> finish);
    void Exchange(int id, bool useVideo, Changed finish);
    void Clear(Period period, int id, Paid finish);

    void MatchStarts(bool lastWasAbandoned);
    void Advance(const std::function<bool(int type, int number)>& accepts) override;
    void Restart(const std::function<bool(int type, int number)>& accepts) override;

    void FinishWeekly();  // for a developer

protected:
    void OnCreated() override;

private:
    std::optional<ChallengeSet>& Held(Period period) { return sets[std::size_t(period)]; }
    void ChangeAll(const std::function<void(Challenge&)>& each);
    void Accept(Period period, const auto& reply);
    std::vector<Reward> Pay(Period period, const Challenge& claimed, bool boosted,
                            const std::optional<wire::BattlePassSeasonUserDataDto>& passState);

    std::array<std::optional<ChallengeSet>, 2> sets;
    DailyChanges changes;
    std::optional<wire::MstSaleWeeklyDto> weeklyOffer;
};

}  // namespace economy
