#include "services/analytics/milestones.h"

#include <algorithm>

#include "data/reading.h"
#include "engine/log.h"
#include "engine/preferences.h"

namespace services {
namespace {

using std::chrono::days;

constexpr std::string_view Placeholder = "〇";
constexpr int Counts[] = {1, 3, 5, 7, 10}, DaysAway[] = {3, 5, 7, 14, 21, 30};

enum class Counting { EveryCall, OncePerDay, DaysSinceLast };
struct MstData {
    const char* name;
    Counting counting;
};
// In the order of PlayEventType.
constexpr MstData mstDatas[] = {
    {"loginbonus_〇", Counting::OncePerDay},           {"play_getsurei_tonpu_〇", Counting::EveryCall},
    {"play_getsurei_hanchan_〇", Counting::EveryCall}, {"play_free_tonpu_〇", Counting::EveryCall},
    {"play_free_hanchan_〇", Counting::EveryCall},     {"day_getsurei_tonpu_〇", Counting::OncePerDay},
    {"day_getsurei_hanchan_〇", Counting::OncePerDay}, {"day_free_tonpu_〇", Counting::OncePerDay},
    {"day_free_hanchan_〇", Counting::OncePerDay},     {"After_〇days", Counting::DaysSinceLast},
};
static_assert(std::size(mstDatas) == std::size_t(PlayEventType::AfterDays) + 1);

std::optional<int> CountOne(engine::Preferences& store, const char* key) {
    const int count = data::Sum(store.GetInt(key), 1);
    store.SetInt(key, count);
    return std::ranges::binary_search(Counts, count) ? std::optional(count) : std::nullopt;
}

std::optional<int> ThresholdReached(engine::Preferences& store, const MstData& kind, data::DateTime now) {
    if (kind.counting == Counting::EveryCall) return CountOne(store, kind.name);
    const std::string dateKey = std::string(kind.name) + "Date";
    const auto last = data::ReadDateTime(store.GetString(dateKey, data::ToText(now)));
    if (!last) {
        engine::LogError("No date is stored under " + dateKey);
        return {};
    }
    store.SetString(dateKey, data::ToText(now));
    if (kind.counting == Counting::OncePerDay) {
        if (store.Has(kind.name) && floor<days>(*last) >= floor<days>(now)) return {};
        return CountOne(store, kind.name);
    }
    const int* above = std::ranges::upper_bound(DaysAway, duration_cast<days>(now - *last).count());
    return above == DaysAway ? std::nullopt : std::optional(above[-1]);
}

std::string SentKey(const std::string& eventName) { return eventName + "_Send"; }

}  // namespace

std::optional<std::string> CountMilestone(engine::Preferences& store, PlayEventType type, data::DateTime serverTime) {
    const MstData& kind = mstDatas[std::size_t(type)];
    const auto threshold = ThresholdReached(store, kind, serverTime);
    if (!threshold) return {};
    std::string name = data::Replace(kind.name, Placeholder, std::to_string(*threshold));
    if (store.GetInt(SentKey(name)) == 1) return {};
    return name;
}

void MarkSent(engine::Preferences& store, const std::string& eventName) { store.SetInt(SentKey(eventName), 1); }

ContinuousMeasurement::ContinuousMeasurement(engine::Preferences& s, std::chrono::hours n, std::chrono::hours p,
                                             const std::string& saveKey)
    : store(s), next(n), period(p), firstTimeKey(saveKey + ".FirstTime"), isFinishKey(saveKey + ".IsFinish") {}

bool ContinuousMeasurement::Measure(data::DateTime now) {
    if (store.GetInt(isFinishKey) == 1) return false;
    const data::DateTime first = data::ReadDateTime(store.GetString(firstTimeKey)).value_or(now);
    store.SetString(firstTimeKey, data::ToText(first));
    if (now < first + next || now > first + next + period) return false;
    store.SetInt(isFinishKey, 1);
    return true;
}

void ContinuousMeasurement::Delete() {
    store.Delete(firstTimeKey);
    store.Delete(isFinishKey);
}

}  // namespace services
