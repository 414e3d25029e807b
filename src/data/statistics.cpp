#include "data/statistics.h"

#include <vector>

#include "data/debug.h"
#include "data/record_content.h"
#include "engine/log.h"
#include "engine/preferences.h"
#include "engine/random.h"
#include "rules/names.h"

namespace data {

namespace {

constexpr int firstEvent = RecordData::ServerSaveGetsureiKaiEventEventID;
constexpr int eventLimit = 9999;  // a damaged number must not make a sum run for ever
constexpr int recordTypes = int(GetsureiKaiRecordType::totalTensu) + 1;
constexpr const char* eventMaxKey = "EventIDMaxKey";

// The counters that are shown, transferred and cleared. The match writes a few more.
const std::vector<int>& KeySet() {
    static const std::vector<int> keys = [] {
        std::vector<int> all;
        constexpr struct {
            int first, count;
        } blocks[] = {{0, int(RecordType::Length)},    {900, 4}, {1001, 3}, {1101, 7}, {1200, rules::YakuNameLength},
                      {1300, rules::YakuManNameLength}};
        for (const auto& [first, count] : blocks)
            for (int index = first; index < first + count; index++) all.push_back(index);
        return all;
    }();
    return keys;
}

bool IsEvent(int eventId) { return eventId >= 1 && eventId <= eventLimit; }

std::string GetsureiKaiKey(int type, int eventId, bool tofuMode) {
    return (tofuMode ? "GetsureiKaiRecord" : "GetsureiKaiHanchanRecord") + std::to_string(type) +
           std::to_string(eventId);
}

}  // namespace

void RecordData::SetPrefsKey(bool record, bool isSanma) {
    prefsKey = record ? "Record" : "RecordOnline";
    if (isSanma) prefsKey += "Sanma";
}

int RecordData::GetKey(int index) const { return store.GetInt(Key(index)); }

void RecordData::SetKey(int userIndex, RecordType type, int value) {
    if (CountsForStatistics(match, userIndex)) store.SetInt(Key(int(type)), value);
}

void RecordData::UpdateKey(int userIndex, RecordType type, int plus) {
    SetKey(userIndex, type, Sum(GetKey(type), plus));
}

void RecordData::DeleteAllValue() {
    for (const int index : KeySet()) store.Delete(Key(index));
}

int RecordData::GetGetsureiKaiData(GetsureiKaiRecordType type, int eventId, bool tofuMode) const {
    return store.GetInt(GetsureiKaiKey(int(type), eventId, tofuMode));
}

void RecordData::SetGetsureiKaiData(GetsureiKaiRecordType type, int eventId, int value, bool tofuMode) {
    if (!IsEvent(eventId)) return;
    store.SetInt(GetsureiKaiKey(int(type), eventId, tofuMode), value);
}

void RecordData::UpdateGetsureiKaiData(GetsureiKaiRecordType type, int eventId, int plus, bool tofuMode) {
    SetGetsureiKaiData(type, eventId, Sum(GetGetsureiKaiData(type, eventId, tofuMode), plus), tofuMode);
}

int RecordData::GetGetsureiKaiDataSum(GetsureiKaiRecordType type, bool tofuMode) const {
    int sum = 0;
    for (int event = firstEvent, last = GetGetsureiKaiEventIDMax(); event <= last; event++)
        sum = Sum(sum, GetGetsureiKaiData(type, event, tofuMode));
    return sum;
}

int RecordData::GetGetsureiKaiEventIDMax() const {
    const int stored = store.GetInt(eventMaxKey, 1);
    return IsEvent(stored) ? stored : 1;
}

void RecordData::UpdateGetsureiKaiEventIDMax(int eventId) {
    if (!IsEvent(eventId) || eventId <= GetGetsureiKaiEventIDMax()) return;
    store.SetInt(eventMaxKey, eventId);
}

void RecordData::DeleteAllGetsureiKaiValue(bool tofuMode) {
    for (int event = firstEvent, last = GetGetsureiKaiEventIDMax(); event <= last; event++)
        for (int type = 0; type < recordTypes; type++) store.Delete(GetsureiKaiKey(type, event, tofuMode));
}

std::string RecordData::GetInheritanceString() const {
    std::vector<RecordContent> entries;
    for (const int index : KeySet()) entries.emplace_back(index, GetKey(index));
    return ToStringFormat(entries);
}

void RecordData::SetInheritanceString(std::string_view text) {
    DeleteAllValue();
    for (const RecordContent& entry : StringToListFromat(text))
        if (const auto index = entry.GetKeyInt()) store.SetInt(Key(*index), entry.value);
}

std::string RecordData::GetGetsureiKaiInheritanceString() const {
    const int last = GetGetsureiKaiEventIDMax();
    std::vector<RecordContent> entries{{eventMaxKey, last}};
    for (const bool tofuMode : {true, false})
        for (int event = firstEvent; event <= last; event++)
            for (int type = 0; type < recordTypes; type++) {
                const int value = GetGetsureiKaiData(GetsureiKaiRecordType(type), event, tofuMode);
                const std::string key = std::to_string(type) + std::to_string(event);
                if (value != 0) entries.emplace_back(tofuMode ? key : "G" + key, value);
            }
    return ToStringFormat(entries);
}

void RecordData::SetGetsureiKaiInheritanceString(std::string_view text) {
    DeleteAllGetsureiKaiValue(true);
    DeleteAllGetsureiKaiValue(false);
    for (const RecordContent& entry : StringToListFromat(text)) {
        if (entry.key == eventMaxKey) {
            UpdateGetsureiKaiEventIDMax(entry.value);
            continue;
        }
        // "712" is counter 7 of event 12 of the east-only games, "G712" that of the half games.
        std::string digits = entry.key;
        const bool tofuMode = std::erase(digits, 'G') == 0;
        if (digits.empty() || digits[0] < '0' || digits[0] >= '0' + recordTypes) continue;
        const int event = ReadInt(std::string_view(digits).substr(1)).value_or(0);
        if (IsEvent(event)) store.SetInt(GetsureiKaiKey(digits[0] - '0', event, tofuMode), entry.value);
    }
}

void RecordData::SetTestRecord(const Debug& debug, engine::Random& random) {
    if (!debug.debugMode) return;
    for (const int index : KeySet()) store.SetInt(Key(index), random.Range(0, 100));
    engine::LogDebug("set SetTestRecord !!");
}

void RecordData::SetTestRecordGetsureiKai(const Debug& debug, engine::Random& random, bool tofuMode) {
    if (!debug.debugMode) return;
    for (int i = 0; i < 25; i++) {
        const int event = random.Range(1, 10);
        const auto type = GetsureiKaiRecordType(random.Range(0, recordTypes));
        SetGetsureiKaiData(type, event, random.Range(0, 100), tofuMode);
        UpdateGetsureiKaiEventIDMax(event);
    }
}

int RecordData::GetServerSaveOnlineEventEventID(GameType gameType) {
    switch (gameType) {
        case GameType::Tonpu: return 13;
        case GameType::Hanchan: return 20;
        case GameType::SanmaHanchan: return 56;
    }
    return -1;
}

}  // namespace data
