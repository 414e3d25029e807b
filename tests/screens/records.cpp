/*
 * Fills the program's store with match records and diary entries, then looks at the screens that
 * show them. A Fill decides how much there is, from nothing to the widest numbers, and
 * LookAtStatistics takes the same path through tabs and pages after any of them. The data has to
 * be written before the screen is opened by its tap. The rows for dialogs and the diary have their
 * own paths instead.
 */
#include <climits>

#include "screens/screens.h"
#include "support/expected_error.h"
#include "wire/diary.h"

namespace screens {
namespace {

using data::GameMode;
using data::MahjongType;
using Fill = void (*)(app::Program&);

// Fits Fill, so the empty records take the same path as the full ones.
void Nothing(app::Program&) {}

void SomeMatches(app::Program& game) {
    data::RecordData counters = game.store.Statistics();
    const int basics[] = {41, 12, 0,  352, 84,  512400, 24000, 1000, 51,  30,  11, 9,     0,  31,
                          29, 96, 20, 4,   38,  281000, 0,     0,    0,   0,   17, 14,    12, 10,
                          71, 52, 9,  318, 190, 1750,   1690,  610,  470, 960, 41, 221300};
    // The place in the array is the number of the record type: 41 goes to type 0, 12 to type 1,
    // and 221300 to type 39. A figure put in between would shift all those behind it.
    for (int i = 0; i < std::ssize(basics); i++) counters.SetKey(0, data::RecordType(i), basics[i]);
    // Scattered figures from 1 to 60 that are the same in each run; type 52 gets 52 * 37 % 61 =
    // 33. None of the listed numbers is a multiple of 61, so none of them comes out as zero.
    for (const int i : {52, 53, 54, 55, 57, 58, 59, 62, 63, 1001, 1002, 1101, 1102, 1200, 1206, 1207, 1209, 1211, 1301})
        counters.SetKey(0, data::RecordType(i), i * 37 % 61);
    for (const int event : {3, 4, 6, 7}) {
        // Derived from the event so that the events differ: event 3 gives 7, 71, 17, 3, 1, 17, 6,
        // 14 and 94200. The index is again the record type, here from 0 to 8.
        const int figures[] = {event + 4, 71, 2 * event + 11, 3, event / 2, 17, event + 3, 14, 31400 * event};
        for (int type = 0; type < 9; type++)
            counters.SetGetsureiKaiData(data::GetsureiKaiRecordType(type), event, figures[type], true);
        counters.UpdateGetsureiKaiEventIDMax(event);
    }
    game.store.history.SetInheritanceString(
        "0^2^28400|0^1^45200|0^4^7000|0^3^21900|0^1^38000|0^1^61300|0^2^30100|0^4^-2300|0^3^18800|0^1^42700");
}

void LongestNumbers(app::Program& game) {
    data::RecordData counters = game.store.Statistics();
    // Runs past 1301, the highest type SomeMatches sets, so that the figures filled there are at
    // their widest here too.
    for (int i = 0; i < 1320; i++) counters.SetKey(0, data::RecordType(i), INT_MAX);
    for (int type = 0; type < 9; type++)
        for (const bool tofuMode : {false, true})
            counters.SetGetsureiKaiData(data::GetsureiKaiRecordType(type), 9999, INT_MAX, tofuMode);
    counters.UpdateGetsureiKaiEventIDMax(9999);
    // Alternates 288000 and -192000 while the place runs 1, 2, 3, 4 and starts over, so the ten
    // entries swing between far ends.
    for (int i = 0; i < 10; i++) game.store.history.AddData({0, 1 + i % 4, i % 2 ? -192000 : 288000});
    // Taken after the counters are set, because the server is scripted with this text for both of
    // its records.
    const std::string text = counters.GetInheritanceString();
    game.server.Script(api::Online::GetOnlineRecord, {.record = text, .record_sanma = text});
}

void LookAtStatistics(Visit& visit, Fill fill) {
    app::Program& game = visit.Game();
    fill(game);
    game.Tap("records");
    // A character and not a number, since it makes the name of a look together with the page: "0a"
    // for the first tab's first page, "4c" for the last.
    char tabNumber = '0';
    for (const char* tab : {"通常対局", "月例会東風", "月例会半荘", "フリー四麻", "フリー三麻"}) {
        game.Tap(tab);
        for (const char page : {'a', 'b', 'c'}) {
            // A freshly tapped tab is expected to be at page a, so two taps reach c.
            if (page != 'a') game.Tap("nextPage");
            visit.Look(game.stage, {tabNumber, page}, 1);
        }
        tabNumber++;
    }
    game.Tap("グラフ");
    // The graph opens with its help in front, which the records_dialogs row looks at; here it is
    // closed to see the graph.
    game.Tap("閉じる");
    visit.Look(game.stage, "graph", 1);
}

void WriteDiary(app::Program& game) {
    using std::chrono::days;
    data::DiaryData& diary = game.store.diary;
    diary.SavePlayDayCount(game.store.now() - days(31));
    diary.SaveGameCount(GameMode::CpuGame, MahjongType::Tompu, 10);
    diary.SaveYakuman(GameMode::FreeGame, MahjongType::Hanchan, rules::YakuManName(18));
    diary.SaveMaxTensu(GameMode::FreeGame, MahjongType::SanmaHanchan, INT_MAX);
    // Dated 14 days back, against 31 for the entry at the top. As a float, INT_MAX is rounded up
    // to 2147483648.
    diary.Save({.type = data::DiaryType::SpecialRanking,
                .category = data::DiaryCategory::GetsureiKai,
                .insertDatetime = game.store.now() - days(14),
                .gameMode = GameMode::GetsureiKai,
                .eventType = 12,
                .eventPoint = float(INT_MAX)});
}

const List list{
    {"records", [](Visit& visit) { LookAtStatistics(visit, SomeMatches); }},
    {"records_empty", [](Visit& visit) { LookAtStatistics(visit, Nothing); }},
    {"records_longest", [](Visit& visit) { LookAtStatistics(visit, LongestNumbers); }},
    {"records_dialogs",
     [](Visit& visit) {
         app::Program& game = visit.Game();
         game.store.debug.debugMode = true;
         // Lives until the end of the row, and so spans the request that the server is told to
         // refuse in the next line.
         const ExpectedError refused("refused");
         game.server.Refuse(api::Online::GetOnlineRecord);
         game.Tap("records");
         // The order counts, as a step starts from the screen the previous one left: the graph is
         // opened by the third step, and its trash button is tapped by the fourth.
         for (const auto& [open, name, close] : {std::tuple("フリー四麻", "error", "閉じる"),
                                                 {"戦績を削除", "delete", "キャンセル"},
                                                 {"グラフ", "help", "閉じる"},
                                                 {"trash", "delete_graph", "キャンセル"},
                                                 {"tool", "debug", "閉じる"}}) {
             game.Tap(open);
             game.Run(1);
             visit.Look(name);
             game.Tap(close);
         }
     }},
    {"diary",
     [](Visit& visit) {
         app::Program& game = visit.Game();
         // Set before the diary is opened, because the row ends with the dialog behind the tool
         // button.
         game.store.debug.debugMode = true;
         WriteDiary(game);
         game.Tap("diary");
         game.Tap("ALL");
         visit.Look();
         game.Tap("バックアップ");
         visit.Look("backup");
         game.Tap("保存する");
         visit.Look("saved");
         game.Tap("閉じる");
         game.Tap("tool");
         visit.Look("debug");
     }},
    {"diary_empty",
     [](Visit& visit) {
         visit.Game().Tap("diary");
         visit.Game().Tap("役満");
     }},
};

}  // namespace
}  // namespace screens
