#include "server/online/memories.h"

#include <fmt/ranges.h>

#include "server/feature.h"
#include "wire/diary.h"
#include "wire/replays.h"

namespace server {

using data::GameType;

namespace {

constexpr const char* Tables = R"(
    CREATE TABLE IF NOT EXISTS first_matches(
        player INTEGER REFERENCES players ON DELETE CASCADE, type INTEGER, started TEXT, PRIMARY KEY(player, type));
    CREATE TABLE IF NOT EXISTS online_statistics(
        player INTEGER REFERENCES players ON DELETE CASCADE, sanma INTEGER, counters TEXT, PRIMARY KEY(player, sanma));
    CREATE TABLE IF NOT EXISTS online_hands(
        player INTEGER REFERENCES players ON DELETE CASCADE, hand INTEGER, type INTEGER, seat INTEGER, names TEXT,
        played TEXT, data TEXT, PRIMARY KEY(player, hand)))";

constexpr int HandsKept = 60;

void RememberHands(Call& call, GameType type, const Standing& standing) {
    std::vector<std::string> names = standing.names;
    for (std::string& name : names) std::erase(name, '$');  // it parts them
    int hand = call.database.Value<int>("SELECT max(hand) FROM online_hands WHERE player = ?", call.player).value_or(0);
    // The game orders them by their time, so each gets a second of its own.
    data::DateTime played = call.LocalNow() - std::chrono::seconds(standing.records.size());
    for (const std::string& record : standing.records)
        call.database.Run("INSERT INTO online_hands VALUES(?, ?, ?, ?, ?, ?, ?)", call.player, ++hand, type,
                          standing.seat, fmt::format("{}", fmt::join(names, "$")), data::ToText(++played), record);
    call.database.Run("DELETE FROM online_hands WHERE player = ? AND hand <= ?", call.player, hand - HandsKept);
}

// Players learn no number of the seats before their own.
std::string UserInfo(int player, int seat) {
    std::string info;
    for (int before = 0; before < seat; before++) info += "0^0,";
    return fmt::format("{}{}^0", info, player);
}

wire::PaifuJson GetPaifu(Call& call) {
    using Text = std::string;
    wire::PaifuJson reply{.userId = call.player};
    wire::List<wire::PaifuDto>* lists[] = {&reply.paifuDto, &reply.paifuDtoHan, &reply.paifuDtoSan};
    for (const auto& [hand, type, seat, names, played, data] : call.database.Rows<int, int, int, Text, Text, Text>(
             "SELECT hand, type, seat, names, played, data FROM online_hands WHERE player = ?", call.player))
        lists[type]->push_back({.id = hand,
                                .userInfo = UserInfo(call.player, seat),
                                .name = names,
                                .data = data,
                                .insertDatetime = played});
    return reply;
}

wire::RecordJson GetOnlineRecord(Call& call) {
    return {.record = StatisticsOf(call, false), .record_sanma = StatisticsOf(call, true)};
}

wire::CreateDiaryJson CreateDiaryData(Call& call) {
    wire::CreateDiaryJson reply;
    wire::Text* dates[] = {&reply.freeGameFirstDateTime, &reply.freeGameHanchanFirstDateTime,
                           &reply.freeGameSanmaHanchanFirstDateTime};
    for (const auto& [type, started] :
         call.database.Rows<int, std::string>("SELECT type, started FROM first_matches WHERE player = ?", call.player))
        *dates[type] = started;
    AskShares(&Shares::firstDates, call, reply);
    return reply;
}

}  // namespace

void RememberStart(Call& call, GameType type) {
    call.database.Run("INSERT OR IGNORE INTO first_matches VALUES(?, ?, ?)", call.player, type,
                      data::ToText(call.LocalNow()));
}

void RememberMatch(Call& call, GameType type, const Standing& standing) {
    if (!standing.statistics.empty())  // the earlier ones could not be read when the match began
        call.database.Run("REPLACE INTO online_statistics VALUES(?, ?, ?)", call.player, type == GameType::SanmaHanchan,
                          standing.statistics);
    RememberHands(call, type, standing);
}

std::string StatisticsOf(Call& call, bool sanma) {
    return call.database
        .Value<std::string>("SELECT counters FROM online_statistics WHERE player = ? AND sanma = ?", call.player, sanma)
        .value_or("");
}

Feature Memories() {
    return {.tables = Tables,
            .transferred = {"first_matches", "online_statistics", "online_hands"},
            .functions = {{api::Online::GetPaifu, GetPaifu},
                          {api::Online::GetOnlineRecord, GetOnlineRecord},
                          {api::Diary::CreateDiaryData, CreateDiaryData}}};
}

}  // namespace server
