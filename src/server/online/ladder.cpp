#include "server/online/ladder.h"

#include <algorithm>

#include "server/coins.h"
#include "server/feature.h"
#include "wire/grades.h"

namespace server {

using data::GameType;

namespace {

constexpr const char* Tables = R"(
    CREATE TABLE IF NOT EXISTS rungs(
        player INTEGER REFERENCES players ON DELETE CASCADE, type INTEGER, rate INTEGER, grade_point INTEGER,
        PRIMARY KEY(player, type));
    CREATE TABLE IF NOT EXISTS free_plays(
        player INTEGER REFERENCES players ON DELETE CASCADE, type INTEGER, day INTEGER, used INTEGER,
        PRIMARY KEY(player, type));
    CREATE TABLE IF NOT EXISTS open_stakes(
        player INTEGER PRIMARY KEY REFERENCES players ON DELETE CASCADE, type INTEGER, day INTEGER,
        free_plays INTEGER, coins INTEGER))";

// By game type; the amounts by place.
constexpr struct {
    int cost;
    std::array<int, 4> coins, rate;
} terms[] = {
    {100, {100, 50, 20, 0}, {20, 5, -5, -20}},
    {150, {150, 75, 30, 0}, {30, 10, -10, -30}},
    {150, {150, 60, 0, 0}, {30, 0, -30, 0}},
};

constexpr int FreePlaysADay = 5;
constexpr int FirstPaidGrade = 3;  // below it lies the beginners' room

int FreePlaysUsed(const Call& call, GameType type) {
    return call.database
        .Value<int>("SELECT used FROM free_plays WHERE player = ? AND type = ? AND day = ?", call.player, type,
                    call.Today())
        .value_or(0);
}

void ReturnOpenStakes(Call& call) {
    for (const auto& [player, type, day, freePlays, coins] : call.database.Rows<int, int, int, int, int>(
             "DELETE FROM open_stakes RETURNING player, type, day, free_plays, coins")) {
        call.database.Run("UPDATE free_plays SET used = max(0, used - ?) WHERE player = ? AND type = ? AND day = ?",
                          freePlays, player, type, day);
        AddCoins(call.database, player, coins);
    }
}

}  // namespace

int Rung::Grade() const {
    const std::vector<wire::MstGradeDto> grades = wire::DefaultGrades();
    std::size_t grade = 0;
    while (gradePoint >= grades[grade].need && grades[grade + 1].active) grade++;
    return int(grade);
}

bool Rung::InBeginnersRoom() const { return Grade() < FirstPaidGrade; }

wire::OnlineResultJson Rung::Climb(GameType type, int rank) {
    const Rung before = *this;
    const std::vector<wire::MstGradeDto> grades = GradesOf(type);
    const int from = Grade(), place = rank - 1;
    const wire::MstGradeDto& row = grades[from];
    gradePoint = std::max(0, gradePoint + std::array{row.p1, row.p2, row.p3, row.p4}.at(place));
    rate = std::max(0, rate + terms[int(type)].rate[place]);
    return {.rate = rate,
            .getRate = rate - before.rate,
            .prevGradePoint = before.gradePoint,
            .gradePoint = gradePoint,
            .getGradePoint = gradePoint - before.gradePoint,
            .needGradePoint = grades[from + 1].active ? std::max(0, row.need - gradePoint) : 0,
            .prevGrade = from,
            .grade = Grade(),
            .rank = rank};
}

Rung RungOf(Database& database, int player, GameType type) {
    const auto row =
        database.Row<int, int>("SELECT rate, grade_point FROM rungs WHERE player = ? AND type = ?", player, type);
    return row ? Rung{std::get<0>(*row), std::get<1>(*row)} : Rung();
}

void StoreRung(Database& database, int player, GameType type, const Rung& rung) {
    database.Run("REPLACE INTO rungs VALUES(?, ?, ?, ?)", player, type, rung.rate, rung.gradePoint);
}

// With three players the last place earns what the last of four earns, and the second one the mean of the two between.
std::vector<wire::MstGradeDto> GradesOf(GameType type) {
    std::vector<wire::MstGradeDto> grades = wire::DefaultGrades();
    if (type != GameType::SanmaHanchan) return grades;
    for (wire::MstGradeDto& row : grades) {
        row.p2 = (row.p2 + row.p3) / 2;
        row.p3 = row.p4;
    }
    return grades;
}

// The rooms differ in their conditions only: a small server can't afford to keep its players apart.
std::vector<wire::MstRoomDto> RoomsOf(GameType type) {
    const int cost = terms[int(type)].cost;
    return {
        {.id = 5, .active = 1, .name = "初心者卓", .server_no = OnlyHub},
        {.id = 4, .active = 1, .name = "初級卓", .grade = FirstPaidGrade, .need_coin = cost, .server_no = OnlyHub},
        {.id = 3, .active = 1, .name = "中級卓", .grade = 6, .need_coin = cost, .server_no = OnlyHub},
        {.id = 2, .active = 1, .name = "上級卓", .rate = 1700, .grade = 8, .need_coin = cost, .server_no = OnlyHub},
    };
}

Stake PlainStake(GameType type, const Rung& rung) {
    return {.free = rung.InBeginnersRoom(), .cost = terms[int(type)].cost, .coins = terms[int(type)].coins};
}

int FreePlaysLeft(Call& call, GameType type) { return std::max(0, FreePlaysADay - FreePlaysUsed(call, type)); }

void UseFreePlay(Call& call, GameType type) {
    call.database.Run("REPLACE INTO free_plays VALUES(?, ?, ?, ?)", call.player, type, call.Today(),
                      FreePlaysUsed(call, type) + 1);
}

// The player has been admitted: if the coins have been spent since, what is left is paid.
int PayStake(Call& call, GameType type, const Stake& stake) {
    if (stake.free) return 0;
    const bool freePlay = FreePlaysLeft(call, type) > 0;
    const int coins = freePlay ? 0 : std::min(stake.cost, CoinsOf(call.database, call.player));
    if (freePlay) UseFreePlay(call, type);
    AddCoins(call.database, call.player, -coins);
    call.database.Run("REPLACE INTO open_stakes VALUES(?, ?, ?, ?, ?)", call.player, type, call.Today(), freePlay,
                      coins);
    return coins;
}

void SettleStake(Call& call) { call.database.Run("DELETE FROM open_stakes WHERE player = ?", call.player); }

Feature Ladder() { return {.tables = Tables, .transferred = {"rungs", "free_plays"}, .atStart = ReturnOpenStakes}; }

}  // namespace server
