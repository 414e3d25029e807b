#include "data/diary.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <charconv>
#include <tuple>

#include "data/features.h"
#include "data/reading.h"
#include "engine/preferences.h"

namespace data {

using namespace std::chrono;

namespace {

constexpr std::string_view fieldSplit = "ↂ";
constexpr std::string_view recordSplit = "ↇ";

constexpr const char* saveKey = "fSXBsdwW6XZ25jAi2ScCiqFZMkfNwWQp";
constexpr const char* autoIncrementKey = "JcSsj9QWPjLPVpxFEP7T7yZUtR4bLx6A";
constexpr const char* isCreateDiaryDataKey = "JpaL3JvXapWmzRh94b5gPENMLNJGPxWe";
constexpr const char* lastBackupDateTimeKey = "kr5GPUGspZRjsxAVNC4ktNUYwYxrzNRe";
constexpr const char* sortDatetimeAscKey = "da7jg4WXSBbCvNSVxmNPvEAay6RsUTqZ";
constexpr const char* sortCategoryActiveKey = "LHqdFV26pafKPyxMEaK3vab9gbPHxHsM";

// No diary comes near this; a damaged number must not make the start walk through millions of keys.
constexpr int idMax = 99'999;

std::string RecordKey(int id) { return saveKey + std::to_string(id); }
std::string GameCountKey(GameMode mode, MahjongType type) {
    return fmt::format("CH8rY9w9ShVwfx3sLhy3mD5ihkYv7SyG,{},{}", int(mode), int(type));
}
std::string MaxTensuKey(GameMode mode, MahjongType type) {
    return fmt::format("TZRAeZAmLwWn9xkb86h4reKegpKE4paM,{},{}", int(mode), int(type));
}

struct Milestone {
    int days;
    const char* text;
};
constexpr Milestone playDayCountFlag[] = {
    {7, "1週間が経ちました。"},   {30, "30日経過しました。"},  {100, "100日経過しました。"},
    {200, "200日経過しました。"}, {365, "1年間経ちました。"},  {730, "2年間経ちました。"},
    {1095, "3年間経ちました。"},  {1460, "4年間経ちました。"}, {1825, "5年間経ちました。"},
};
constexpr int gameCountFlag[] = {10, 100, 500, 1000, 2000, 3000, 5000};

// Three-player games have milestones online only.
bool HasGameCountFlag(GameMode mode, MahjongType type) {
    return mode != GameMode::None && (type != MahjongType::SanmaHanchan || mode == GameMode::FreeGame);
}

// The fields that each kind stores after the common ones, in this order.
template <class Record, class Each>
bool OwnFields(Record& r, Each each) {
    switch (r.type) {
        case DiaryType::StartDate: return each(r.gameMode);
        case DiaryType::PlayDayCount: return each(r.value);
        case DiaryType::KazoeYakuman: return each(r.gameMode) && each(r.mahjongType);
        case DiaryType::GameCount:
        case DiaryType::Yakuman:
        case DiaryType::MaxTensu: return each(r.gameMode) && each(r.mahjongType) && each(r.value);
        case DiaryType::SpecialRanking:
            return each(r.gameMode) && each(r.mahjongType) && each(r.eventId) && each(r.eventType) &&
                   each(r.eventPoint) && each(r.eventRank);
    }
    return false;
}

// The same text on every device, short and exact.
std::string ToText(float value) {
    std::array<char, 64> text;
    const auto end = std::to_chars(text.data(), text.data() + text.size(), value, std::chars_format::fixed).ptr;
    return {text.data(), end};
}

DiaryRecord Event(DiaryType type, GameMode mode, MahjongType length = {}, int value = 0) {
    const bool isYakuman = type == DiaryType::Yakuman || type == DiaryType::KazoeYakuman;
    return {.type = type,
            .category = isYakuman ? DiaryCategory::Yakuman : ToDiaryCategory(mode),
            .gameMode = mode,
            .mahjongType = length,
            .value = value};
}

DateTime FirstOfMonth(DateTime time, int monthsLater) {
    const year_month_day date{floor<days>(time)};
    return local_days{(date.year() / date.month() + months{monthsLater}) / 1};
}

// Empty for a number that names nothing: diaries from elsewhere may hold one.
const char* At(std::initializer_list<const char*> names, int number) {
    return std::size_t(number) < names.size() ? names.begin()[number] : "";
}

}  // namespace

const char* GetName(GameMode mode) { return At({"", "通常対局", "月例会", "フリー対局"}, int(mode)); }
const char* GetName(MahjongType type) { return At({"東風", "半荘", "三麻"}, int(type)); }
const char* GetName(DiaryCategory category) {
    return At({"", "ALL", "アプリ利用", "通常対局", "役満", "月例会", "フリー対局"}, int(category));
}

DiaryCategory ToDiaryCategory(GameMode mode) {
    switch (mode) {
        case GameMode::None: return DiaryCategory::AppUse;
        case GameMode::CpuGame: return DiaryCategory::CpuGame;
        case GameMode::GetsureiKai: return DiaryCategory::GetsureiKai;
        case GameMode::FreeGame: return DiaryCategory::FreeGame;
    }
    return DiaryCategory::None;
}

MahjongType ConvertFromGameType(GameType gameType) { return MahjongType(gameType); }

GameMode GameModeOf(const MatchKind& match) {
    if (match.mode == MatchMode::Online) return GameMode::FreeGame;
    return match.mode == MatchMode::GetsureiKai ? GameMode::GetsureiKai : GameMode::CpuGame;
}

MahjongType MahjongTypeOf(const MatchKind& match) {
    if (match.tofuMode) return MahjongType::Tompu;
    return match.isSanmaMode ? MahjongType::SanmaHanchan : MahjongType::Hanchan;
}

std::string DiaryRecord::ToSaveString() const {
    std::string text =
        fmt::format("{1}{0}{2}{0}{3}{0}{4}", fieldSplit, id, int(type), int(category), data::ToText(insertDatetime));
    OwnFields(*this, [&text](auto field) {
        text += fieldSplit;
        if constexpr (std::is_same_v<decltype(field), float>)
            text += ToText(field);
        else
            text += std::to_string(int(field));
        return true;
    });
    return text;
}

std::optional<DiaryRecord> DiaryRecord::Read(std::string_view text) {
    const auto fields = Split(text, fieldSplit, 16);
    if (fields.size() < 4) return {};
    DiaryRecord record;
    const auto date = ReadDateTime(fields[3]);
    if (!data::Read(fields[0], record.id) || !data::Read(fields[1], record.type) ||
        !data::Read(fields[2], record.category) || !date)
        return {};
    if (int(record.type) < 0 || int(record.type) >= DiaryTypeLength) return {};
    record.insertDatetime = *date;
    std::size_t next = 4;
    if (fields.size() > 4 &&
        !OwnFields(record, [&](auto& field) { return next < fields.size() && data::Read(fields[next++], field); }))
        return {};
    return record;
}

DateTime DiaryRecord::EventDatetime() const { return FirstOfMonth(insertDatetime, -1); }

std::string DiaryRecord::GetText(const Rankings& rankings) const {
    const std::string match = fmt::format("{}{}", GetName(gameMode), GetName(mahjongType));
    switch (type) {
        case DiaryType::StartDate:
            if (gameMode == GameMode::None) return "麻雀嵐雀を開始しました。";
            return *GetName(gameMode) ? fmt::format("{}に参加しました。", GetName(gameMode)) : "";
        case DiaryType::PlayDayCount:
            for (const Milestone& milestone : playDayCountFlag)
                if (milestone.days == value) return milestone.text;
            return "";
        case DiaryType::GameCount: return fmt::format("{}戦で{}回対局しました。", match, value);
        case DiaryType::KazoeYakuman: return fmt::format("数え役満を達成しました。\n（{}戦）", match);
        case DiaryType::Yakuman:
            return fmt::format("{}を達成しました。\n（{}戦）", rules::GetName(rules::YakuManName(value)), match);
        case DiaryType::MaxTensu: return fmt::format("{}点で最高記録を更新しました。\n（{}戦）", value, match);
        case DiaryType::SpecialRanking: break;
    }
    const bool isRanked = gameMode == GameMode::GetsureiKai || gameMode == GameMode::FreeGame;
    const year_month_day month{floor<days>(EventDatetime())};
    const std::string result = eventRank > 0 ? fmt::format("{}位", eventRank)
                               : isRanked    ? rankings.ValueText(eventType, eventPoint)
                                             : "";
    return fmt::format("{}年{}月の{}戦\n『{}』は{}でした。", int(month.year()), unsigned(month.month()), match,
                       isRanked ? rankings.TypeName(gameMode == GameMode::GetsureiKai, eventType) : "", result);
}

DiaryData::DiaryData(engine::Preferences& store, std::function<DateTime()> now)
    : sortDatetimeAsc(store, sortDatetimeAscKey, false),
      sortCategoryActive(store, sortCategoryActiveKey, int(DiaryCategory::All)),
      store(store),
      now(std::move(now)) {
    const int stored = store.GetInt(autoIncrementKey);
    const bool isDamaged = stored < 0 || stored > idMax;
    for (int id = 1, last = isDamaged ? idMax : stored; id <= last; id++) {
        auto record = DiaryRecord::Read(store.GetString(RecordKey(id)));
        if (!record) continue;  // a damaged one; its key stays
        record->id = id;
        allData.push_back(*record);
    }
    if (isDamaged) store.SetInt(autoIncrementKey, allData.empty() ? 0 : allData.back().id);
}

void DiaryData::Save(std::span<const DiaryRecord> records) {
    int last = store.GetInt(autoIncrementKey);
    for (DiaryRecord record : records) {
        if (record.insertDatetime == UnsetDateTime) record.insertDatetime = now();
        if (record.id == 0) {
            record.id = ++last;
            allData.push_back(record);
        } else {
            const auto same = std::ranges::find(allData, record.id, &DiaryRecord::id);
            if (same != allData.end()) *same = record;
        }
        store.SetString(RecordKey(record.id), record.ToSaveString());
    }
    store.SetInt(autoIncrementKey, last);
}

void DiaryData::SaveStartDate(GameMode mode, DateTime date) {
    if (date == UnsetDateTime) return;
    // The server may know of earlier dates; until they are here, today's would be wrong.
    if ((mode == GameMode::GetsureiKai || mode == GameMode::FreeGame) && !IsCreateDiaryData()) return;
    DiaryRecord start = Event(DiaryType::StartDate, mode);
    start.insertDatetime = date;
    if (const DiaryRecord* known = Find(start)) {
        if (date >= known->insertDatetime) return;
        start.id = known->id;
    }
    Save(start);
}

void DiaryData::SavePlayDayCount(DateTime registration) {
    if (registration == UnsetDateTime) return;
    // At a server that had forgotten the player, the account is younger than the diary.
    if (const DiaryRecord* start = Find(Event(DiaryType::StartDate, GameMode::None)))
        registration = std::min(registration, start->insertDatetime);
    const auto today = duration_cast<days>(now() - registration).count() + 1;
    std::vector<DiaryRecord> missing;
    bool isUpToDate = true;  // the last day reached is in the diary
    for (const Milestone& milestone : playDayCountFlag) {
        if (milestone.days > today) break;
        DiaryRecord record = Event(DiaryType::PlayDayCount, GameMode::None, {}, milestone.days);
        record.insertDatetime = registration + days{milestone.days - 1};
        isUpToDate = Find(record) != nullptr;
        if (!isUpToDate) missing.push_back(record);
    }
    if (!isUpToDate) Save(missing);
}

void DiaryData::AddGameCount(GameMode mode, MahjongType type) {
    SaveGameCount(mode, type, Sum(store.GetInt(GameCountKey(mode, type)), 1));
}

void DiaryData::SaveGameCount(GameMode mode, MahjongType type, int count) {
    store.SetInt(GameCountKey(mode, type), count);
    if (!HasGameCountFlag(mode, type)) return;
    for (const int milestone : gameCountFlag) {
        if (milestone > count) return;
        const DiaryRecord record = Event(DiaryType::GameCount, mode, type, milestone);
        if (!Find(record)) return Save(record);  // one at a time: the next game brings the next
    }
}

void DiaryData::SaveKazoeYakuman(GameMode mode, MahjongType type) { Save(Event(DiaryType::KazoeYakuman, mode, type)); }

void DiaryData::SaveYakuman(GameMode mode, MahjongType type, rules::YakuManName yakuman) {
    Save(Event(DiaryType::Yakuman, mode, type, int(yakuman)));
}

int DiaryData::GetMaxTensu(GameMode mode, MahjongType type) const { return store.GetInt(MaxTensuKey(mode, type)); }

bool DiaryData::SaveMaxTensu(GameMode mode, MahjongType type, int tensu) {
    if (GetMaxTensu(mode, type) >= tensu) return false;
    store.SetInt(MaxTensuKey(mode, type), tensu);
    Save(Event(DiaryType::MaxTensu, mode, type, tensu));
    return true;
}

void DiaryData::SaveSpecialRanking(GameMode mode, MahjongType type, int eventId) {
    DiaryRecord record = Event(DiaryType::SpecialRanking, mode, type);
    record.eventId = eventId;
    record.insertDatetime = FirstOfMonth(now(), 1);  // when the result will be known
    if (!Find(record)) Save(record);
}

bool DiaryData::IsCreateDiaryData() const { return store.GetInt(isCreateDiaryDataKey) == 1; }

void DiaryData::SetIsCreateDiaryData(bool value) { store.SetInt(isCreateDiaryDataKey, value); }

std::string DiaryData::ToSaveString() const { return Join(allData, recordSplit, &DiaryRecord::ToSaveString); }

void DiaryData::Import(std::string_view text) {
    DeleteKey();
    allData.clear();
    importCount++;
    if (text.empty()) return;
    Pieces pieces(text, recordSplit);
    while (const auto piece = pieces.Next()) {
        auto record = DiaryRecord::Read(*piece);
        if (!record || allData.size() == idMax) continue;
        record->id = int(allData.size()) + 1;  // as they were, unless something was left out
        allData.push_back(*record);
        store.SetString(RecordKey(record->id), record->ToSaveString());
        if (record->type == DiaryType::MaxTensu)
            store.SetInt(MaxTensuKey(record->gameMode, record->mahjongType), record->value);
        if (record->type == DiaryType::GameCount)
            store.SetInt(GameCountKey(record->gameMode, record->mahjongType), record->value);
    }
    store.SetInt(autoIncrementKey, int(allData.size()));
    SetLastBackupDateTime(now());
}

DateTime DiaryData::LastBackupDateTime() const {
    return ReadDateTime(store.GetString(lastBackupDateTimeKey)).value_or(UnsetDateTime);
}

void DiaryData::SetLastBackupDateTime(DateTime time) { store.SetString(lastBackupDateTimeKey, data::ToText(time)); }

void DiaryData::DeleteKey() {
    for (int id = 1, last = store.GetInt(autoIncrementKey); id <= last; id++) store.Delete(RecordKey(id));
    store.Delete(autoIncrementKey);
    store.Delete(isCreateDiaryDataKey);
    for (int mode = 0; mode <= int(GameMode::FreeGame); mode++)
        for (int type = 0; type <= int(MahjongType::SanmaHanchan); type++) {
            store.Delete(GameCountKey(GameMode(mode), MahjongType(type)));
            store.Delete(MaxTensuKey(GameMode(mode), MahjongType(type)));
        }
    for (const char* key : {lastBackupDateTimeKey, sortDatetimeAscKey, sortCategoryActiveKey}) store.Delete(key);
}

const DiaryRecord* DiaryData::Find(const DiaryRecord& event) const {
    const auto what = [](const DiaryRecord& r) {
        return std::tie(r.type, r.gameMode, r.mahjongType, r.value, r.eventId);
    };
    const auto found = std::ranges::find(allData, what(event), what);
    return found == allData.end() ? nullptr : &*found;
}

}  // namespace data
