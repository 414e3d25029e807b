#pragma once

#include <array>
#include <functional>
#include <optional>

#include "data/save_data.h"
#include "economy/challenges/challenge.h"

namespace economy {

inline constexpr std::size_t ChallengeCount = 3;

enum class Period { Daily, Weekly };

// All that tells the daily set from the weekly one, but for their calls.
struct PeriodTraits {
    const char *tab, *title;
    data::Saved<std::string> data::SaveData::* stored;
    bool boostsAnyReward;  // else pass points only
    std::string (*restTimeText)(float seconds);
};
const PeriodTraits& TraitsOf(Period period);

Reward Boosted(Reward reward, Period period);  // as it is paid while the boost runs

// The three challenges of a day or a week. Every change of their progress is stored.
class ChallengeSet {
public:
    using Slots = std::array<std::optional<Challenge>, ChallengeCount>;  // empty once it is claimed

    // They go on from their stored progress, unless the set is a new one.
    ChallengeSet(data::Saved<std::string>& progressText, Slots dealt, bool isNew, double endsAt);

    const Slots& GetSlots() const { return slots; }
    std::optional<std::size_t> SlotOf(int id) const;
    bool IsCompleteContaion() const;  // one is cleared, and waits to be claimed
    bool IsAllClear() const;          // also without any
    bool IsRenewed() const { return renewed; }
    double EndTime() const { return endTime; }  // as an uptime

    void Change(const std::function<void(Challenge&)>& each);
    void Replace(int id, std::optional<Challenge> with);

private:
    void Save();

    data::Saved<std::string>& stored;
    Slots slots;
    bool renewed;
    double endTime;
};

}  // namespace economy
