#pragma once

#include <functional>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "data/date_time.h"
#include "data/match_kind.h"
#include "data/saved.h"
#include "rules/names.h"

namespace engine {
class Preferences;
}

namespace data {

struct Rankings;

// The numbers of all four are stored.
enum class DiaryType { StartDate, PlayDayCount, GameCount, KazoeYakuman, Yakuman, SpecialRanking, MaxTensu };
inline constexpr int DiaryTypeLength = 7;
enum class DiaryCategory { None, All, AppUse, CpuGame, Yakuman, GetsureiKai, FreeGame };
enum class GameMode { None, CpuGame, GetsureiKai, FreeGame };
enum class MahjongType { Tompu, Hanchan, SanmaHanchan };

const char* GetName(GameMode mode);
const char* GetName(MahjongType type);
const char* GetName(DiaryCategory category);
DiaryCategory ToDiaryCategory(GameMode mode);
MahjongType ConvertFromGameType(GameType gameType);

GameMode GameModeOf(const MatchKind& match);
MahjongType MahjongTypeOf(const MatchKind& match);

// One entry of the play diary. Each kind stores only the fields that it uses; the others keep their defaults.
struct DiaryRecord {
    int id = 0;  // 0 until saved
    DiaryType type = DiaryType::StartDate;
    DiaryCategory category = DiaryCategory::None;
    DateTime insertDatetime = UnsetDateTime;  // when unset, the moment of saving

    GameMode gameMode = GameMode::None;
    MahjongType mahjongType = MahjongType::Tompu;
    int value = 0;  // days, games, points, or the number of the yakuman
    int eventId = 0;
    int eventType = 0;
    float eventPoint = 0;  // 0 while the event's result is not known
    int eventRank = 0;

    std::string ToSaveString() const;
    static std::optional<DiaryRecord> Read(std::string_view text);
    std::string GetText(const Rankings& rankings) const;  // what the screen shows
    DateTime EventDatetime() const;                       // the first day of the ranking event's month
    bool IsPlaceholder() const { return type == DiaryType::SpecialRanking && eventPoint == 0; }
    bool operator==(const DiaryRecord&) const = default;
};

// The player's milestones. Everything that is added is saved at once.
class DiaryData {
public:
    DiaryData(engine::Preferences& store, std::function<DateTime()> now);

    const std::vector<DiaryRecord>& AllData() const { return allData; }
    // New records get an id; those that have one replace theirs.
    void Save(std::span<const DiaryRecord> records);
    void Save(const DiaryRecord& record) { Save(std::span(&record, 1)); }

    // What happened. The caller asks CountsForDiary first.
    void SaveStartDate(GameMode mode, DateTime date);  // keeps the earliest
    void SavePlayDayCount(DateTime registration);
    void AddGameCount(GameMode mode, MahjongType type);
    void SaveGameCount(GameMode mode, MahjongType type, int count);
    void SaveKazoeYakuman(GameMode mode, MahjongType type);
    void SaveYakuman(GameMode mode, MahjongType type, rules::YakuManName yakuman);
    bool SaveMaxTensu(GameMode mode, MahjongType type, int tensu);  // true for a new best
    int GetMaxTensu(GameMode mode, MahjongType type) const;
    void SaveSpecialRanking(GameMode mode, MahjongType type, int eventId);  // the result follows later

    bool IsCreateDiaryData() const;  // the server's first dates were merged
    void SetIsCreateDiaryData(bool value);

    // The whole diary as a text for backups and other devices. Reading replaces what is there.
    std::string ToSaveString() const;
    void Import(std::string_view text);
    int ImportCount() const { return importCount; }  // after an import the old ids mean other records

    DateTime LastBackupDateTime() const;  // or of the last import; unset before either
    void SetLastBackupDateTime(DateTime time);

    // How the player left the diary screen. An import forgets both.
    Saved<bool> sortDatetimeAsc;
    Saved<int> sortCategoryActive;  // a DiaryCategory

private:
    void DeleteKey();
    const DiaryRecord* Find(const DiaryRecord& event) const;  // the same event, whenever it was; null if there is none

    engine::Preferences& store;
    std::function<DateTime()> now;
    std::vector<DiaryRecord> allData;
    int importCount = 0;
};

}  // namespace data
