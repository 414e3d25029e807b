#pragma once

#include <chrono>
#include <optional>
#include <string>

#include "data/date_time.h"

namespace engine {
class Preferences;
}

namespace services {

// Of a match, the play kind is sent first and the day kind second.
enum class PlayEventType {
    LoginBonus,
    PlayGetsureiTonpu,
    PlayGetsureiHanchan,
    PlayFreeTonpu,
    PlayFreeHanchan,
    DayGetsureiTonpu,
    DayGetsureiHanchan,
    DayFreeTonpu,
    DayFreeHanchan,
    AfterDays,
};

// Counts one occurrence. The name of the event, if that reaches a milestone which was never sent.
std::optional<std::string> CountMilestone(engine::Preferences& store, PlayEventType type, data::DateTime serverTime);
void MarkSent(engine::Preferences& store, const std::string& eventName);

// Tells, once, of a return that begins `next` after the first measured start and lasts for `period`.
class ContinuousMeasurement {
public:
    ContinuousMeasurement(engine::Preferences& store, std::chrono::hours next, std::chrono::hours period,
                          const std::string& saveKey);
    bool Measure(data::DateTime now);  // true: the event is due
    void Delete();

private:
    engine::Preferences& store;
    std::chrono::hours next, period;
    std::string firstTimeKey, isFinishKey;
};

}  // namespace services
