/*
 * Checks how the diary screen lists, sorts and filters its records, and how it deals with the
 * server's replies about rankings, backups and first dates. The tests write records straight into
 * the diary in the program's store, open the screen with its button and read the entries back from
 * the texts in the scene. The server is a scripted one that can refuse a call, hold it back or
 * answer with a prepared reply. A ranking is first saved as a placeholder and gets its entry only
 * when a reply brings a usable result.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "app/program.h"
#include "engine/version.h"
#include "records/calls.h"
#include "records/diary_list.h"
#include "support/expected_error.h"
#include "wire/diary.h"

namespace app {
namespace {

using data::GameMode;
using data::MahjongType;
using Lines = std::vector<std::string>;

// Starts a program and replaces its diary, so that a test sees only the records it has saved
// itself.
struct DiaryScreen : testing::Test {
    DiaryScreen() {
        // The requests of the start have to be answered before the diary is replaced, or a late
        // reply could still write into it.
        program.AwaitReplies();
        diary.Import("");
    }
    // From the top.
    Lines Entries() {
        program.Run(0.1);
        // Keyed by height, so the map itself puts the entries in order. Of two texts at exactly
        // the same height, only the last one found would remain.
        std::map<float, std::string> shown;
        for (const engine::Text* text : program.stage.Scene().All<engine::Text>())
            if (text->IsActive() && text->style.markUp) shown[text->CanvasCentre().y] = text->text;
        Lines lines;
        for (const auto& [y, text] : shown) lines.push_back(text);
        return lines;
    }
    Lines Beginnings() {
        Lines lines = Entries();
        // Keeps a single byte, which is enough for entries that begin with a digit but would cut a
        // Japanese character apart.
        for (std::string& line : lines) line.resize(1);
        return lines;
    }
    int Placeholders() const { return int(std::ranges::count_if(diary.AllData(), &data::DiaryRecord::IsPlaceholder)); }

    TestFolder folder;
    // The order of these members matters: the folder must exist before the program starts and
    // outlast it, and the diary refers into the program's store.
    Program program{folder, true};
    data::DiaryData& diary = program.store.diary;
};

TEST(Diary, IsSetUpAtTheStart) {
    const TestFolder folder;
    Program program(folder);
    ASSERT_TRUE(program.AwaitReplies());
    EXPECT_EQ(program.server.Sent(api::Diary::CreateDiaryData).at(0), (net::Form{{"generate_id", program.Id()}}));
    EXPECT_TRUE(program.store.diary.IsCreateDiaryData());
    for (const char* step : {"diary", "バックアップ"}) program.Tap(step);
    EXPECT_TRUE(program.Says("なし")) << "nothing was saved yet";
}

TEST_F(DiaryScreen, SortsAndFiltersAndOpensAsItWasLeft) {
    const data::DateTime now = program.store.now();
    for (const int points : {1, 2, 3})
        diary.Save({.type = data::DiaryType::MaxTensu,
                    .category = points == 2 ? data::DiaryCategory::CpuGame : data::DiaryCategory::FreeGame,
                    .insertDatetime = now + std::chrono::days(points / 3),
                    .value = points});
    program.Tap("diary");
    program.Tap("ALL");
    // Newest first; of the two records with the same time, the one saved later comes first.
    EXPECT_EQ(Beginnings(), (Lines{"3", "2", "1"}));
    program.Tap("sort");
    // Not simply the reverse: the order of the days turns round, but 2 stays ahead of 1 within the
    // same time.
    EXPECT_EQ(Beginnings(), (Lines{"2", "1", "3"}));
    program.Tap("役満");
    EXPECT_TRUE(program.Says("まだ記録がありません"));
    program.Tap("フリー対局");
    program.Tap("back");
    ASSERT_TRUE(program.AwaitTitle());
    program.Tap("diary");
    program.Run(1);
    // Record 2 is a CpuGame and is filtered out. Both the filter and the oldest-first order have
    // outlasted the visit to the title.
    EXPECT_EQ(Beginnings(), (Lines{"1", "3"}));
    EXPECT_TRUE(program.Says("▲"));
    EXPECT_FALSE(program.Shows("tool"));
    // No ranking was saved, so opening the screen had nothing to ask the server.
    EXPECT_TRUE(program.server.Sent(api::Diary::GetSpecialRanking).empty());
}

TEST_F(DiaryScreen, ShowsRankingsOnceTheirResultsAreKnown) {
    diary.SaveSpecialRanking(GameMode::GetsureiKai, MahjongType::Hanchan, 7);
    // Event 7 occurs in both modes, so a result can be matched only by mode, type and event
    // together.
    for (const int event : {7, 8, 9}) diary.SaveSpecialRanking(GameMode::FreeGame, MahjongType::SanmaHanchan, event);
    const auto event = [](int id, int type) { return wire::MstPickUpRankingDto{.event_id = id, .pick_up = type}; };
    wire::SpecialRankingJson reply;
    // The first element names no event and must be passed over; the second belongs to the event
    // saved above.
    reply.getsureiKaiHanchan = {
        {.myRank = 1}, {.myRankingDto = {{.totalTensu = 500}}, .myRank = 12, .mstPickUpRankingDto = event(7, 14)}};
    // Only event 7 has a usable value, 0.25, shown as 25.00 percent. Event 8 has no result and
    // event 9 has one that is not a number, so these two remain placeholders.
    reply.onlineRankingSanmaHanchan = {{.myRankingDto = {{.average_top = 0.25f}}, .mstPickUpRankingDto = event(7, 2)},
                                       {.myRankingDto = std::nullopt, .mstPickUpRankingDto = event(8, 2)},
                                       {.myRankingDto = {{.average_top = NAN}}, .mstPickUpRankingDto = event(9, 2)}};
    program.server.Script(api::Diary::GetSpecialRanking, reply);
    program.Tap("diary");
    program.Tap("ALL");
    EXPECT_EQ(Entries(), (Lines{"2026年1月の月例会半荘戦\n『総合得点』は12位でした。",
                                "2026年1月のフリー対局三麻戦\n『トップ率』は25.00<size=18>％</size>でした。"}));
    EXPECT_EQ(Placeholders(), 2);
    // One group for each placeholder, in the order of saving: "2ↇ1ↇ7" is GetsureiKai, Hanchan and
    // event 7, followed by the three FreeGame events.
    EXPECT_EQ(
        program.server.Sent(api::Diary::GetSpecialRanking).at(0),
        (net::Form{
            {"generate_id", program.Id()}, {"version", engine::programVersion}, {"data", "2ↇ1ↇ7ↂ3ↇ2ↇ7ↂ3ↇ2ↇ8ↂ3ↇ2ↇ9"}}));

    const ExpectedError refused("refused");
    program.server.Refuse(api::Diary::GetSpecialRanking);
    // Two placeholders are left, so opening the screen again asks again. The refusal must not cost
    // the entries already known.
    for (const char* step : {"back", "diary", "ALL"}) program.Tap(step);
    EXPECT_EQ(Entries().size(), 2u);
}

TEST_F(DiaryScreen, KeepsALateResultOutOfAnImportedDiary) {
    diary.SaveYakuman(GameMode::CpuGame, MahjongType::Tompu, rules::YakuManName::Suanko);
    const std::string imported = diary.ToSaveString();
    diary.Import("");
    diary.SaveSpecialRanking(GameMode::FreeGame, MahjongType::Tompu, 7);
    // Keeps the request open while the diary is exchanged underneath it.
    program.server.Hold(api::Diary::GetSpecialRanking);
    program.Tap("diary");
    program.Run(1);
    diary.Import(imported);
    program.server.Mend(api::Diary::GetSpecialRanking);
    // Fits the placeholder that was in the diary when the request went out, and which the import
    // has since removed.
    program.server.Script(
        api::Diary::GetSpecialRanking,
        {.onlineRanking = {{.myRankingDto = {{.kyoku = 3}}, .mstPickUpRankingDto = {{.event_id = 7}}}}});
    ASSERT_TRUE(program.AwaitReplies());
    EXPECT_EQ(diary.ToSaveString(), imported);
}

TEST_F(DiaryScreen, SaysHowABackupWent) {
    const data::DateTime before = program.store.now() - std::chrono::days(3);
    diary.SetLastBackupDateTime(before);
    program.Tap("diary");
    const ExpectedError refused("refused");
    program.server.Refuse(api::Diary::SaveDiaryData);
    for (const char* result : {"バックアップが失敗しました。", "バックアップが完了しました。"}) {
        program.Tap("バックアップ");
        // Holds in both rounds: the failed backup has not moved the date, and the second is
        // checked before it is saved.
        EXPECT_TRUE(program.Says(records::BackupDateText(before)));
        program.Tap("保存する");
        EXPECT_TRUE(program.Says(result));
        program.Tap("閉じる");
        // Ends the refusal after the first round, so the second one succeeds.
        program.server.Mend(api::Diary::SaveDiaryData);
    }
    EXPECT_LT(program.store.now() - diary.LastBackupDateTime(), std::chrono::minutes(1));
}

TEST_F(DiaryScreen, HasItsTestButtonsInTheDebugMode) {
    // Set before the screen is opened, as its "tool" button is not shown without the debug mode.
    program.store.debug.debugMode = true;
    program.Tap("diary");
    for (const char* step : {"tool", "役満をすべて"}) program.Tap(step);
    EXPECT_EQ(diary.AllData().size(), 140u);
}

TEST_F(DiaryScreen, LearnsTheFirstDatesOfAGroupOnlyWhenAllAreKnown) {
    const auto call = api::Diary::CreateDiaryData;
    // Counts the requests that a single call sends, whether or not they succeed.
    const auto ask = [&] {
        const std::size_t before = program.server.Sent(call).size();
        records::CreateDiaryData(program.stage.Scene());
        program.AwaitReplies();
        return program.server.Sent(call).size() - before;
    };
    const ExpectedError refused("refused");
    program.server.Refuse(call);
    EXPECT_EQ(ask(), 1u);
    program.server.Script(call, {.getsureiKaiFirstDateTime = "2024/01/02 3:04:05",
                                 .freeGameFirstDateTime = "2025/03/01 0:00:00",
                                 .freeGameHanchanFirstDateTime = "2024/05/06 7:08:09",
                                 .freeGameSanmaHanchanFirstDateTime = "2025/01/01 0:00:00"});
    EXPECT_EQ(ask(), 1u);
    // The successful reply has settled the matter, whereas the refusal before it had left it open.
    EXPECT_EQ(ask(), 0u);
    // The three free-game dates give one record, with 2024/05/06 as the earliest of them. The
    // single getsureiKai date gives none.
    EXPECT_EQ(diary.ToSaveString(), "1ↂ0ↂ6ↂ2024/05/06 7:08:09ↂ3");
}

}  // namespace
}  // namespace app
