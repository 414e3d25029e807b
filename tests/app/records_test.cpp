/*
 * Fills the records by playing a match or by writing counters and history directly, then opens the
 * records screen and reads its figures, pages and graph bars. The screen is read by label through
 * one helper and the graph through another, so the tests depend on what is shown and not on how it
 * is stored. Online tabs take their figures from scripted replies and must leave the local
 * counters alone. The first test runs in both layouts, the others in the default one.
 */
#include <gtest/gtest.h>

#include "app/program.h"
#include "engine/version.h"
#include "records/rank_chart.h"
#include "support/expected_error.h"
#include "ui/scenes.h"
#include "wire/diary.h"

namespace app {
namespace {

using data::GetsureiKaiRecordType;
using data::RecordType;

void Open(Program& program) {
    program.Tap("records");
    program.Tap("通常対局");
}

// The first figure of that name on the tab shown, without its unit.
std::string Figure(Program& program, std::string_view label) {
    // Stacks that are not active are passed over, because several tabs use the same label. Text
    // without a tag is returned whole, since find then gives npos.
    for (const engine::Object* item : program.stage.Scene().All<engine::Stack>()) {
        if (!item->IsActive() || item->name != label) continue;
        const std::string& text = item->Need<engine::Text>("value").text;
        return text.substr(0, text.find('<'));
    }
    // Differs from " - ", which is a figure that is shown but has no value yet.
    return "not shown";
}

// Returns a copy of the moment. While the graph is being drawn, a later call can give more bars or
// higher ones.
std::vector<records::RankChart::Bar> Bars(Program& program) {
    return program.stage.Scene().All<records::RankChart>().at(0)->Bars();
}

class Records : public testing::TestWithParam<bool> {};

TEST_P(Records, ShowAMatchThatWasPlayed) {
    const TestFolder folder;
    Program program(folder, GetParam());
    // Speeds up the clock for the match alone. It goes back to 1 before the screen is read.
    program.stage.clock.scale = 8;
    program.Tap("play");
    ASSERT_TRUE(program.Until([&] { return !program.store.history.GetAllData().empty(); }));
    ASSERT_TRUE(program.Until([&] { return program.finger.Press("toTitle"); }));
    ASSERT_TRUE(program.AwaitTitle());
    program.stage.clock.scale = 1;
    const data::RecordGrapthData match = program.store.history.GetAllData().at(0);

    Open(program);
    EXPECT_EQ(Figure(program, "対局数"), "1");
    // With a single match the average is its rank itself, so rank 2 reads "2.00".
    EXPECT_EQ(Figure(program, "平均順位"), std::to_string(match.rank) + ".00");

    program.Tap("グラフ");
    EXPECT_TRUE(program.Says("グラフの見方"));
    program.Tap("閉じる");
    EXPECT_EQ(Figure(program, "平均点数"), std::to_string(match.point));
    ASSERT_EQ(Bars(program).size(), 1u);
    EXPECT_EQ(Bars(program)[0].rank, match.rank);
    EXPECT_EQ(Bars(program)[0].point, match.point);
    program.Tap("半荘戦");
    EXPECT_TRUE(program.Says("まだ記録がありません"));

    program.Tap("back");
    ASSERT_TRUE(program.AwaitTitle());
    Open(program);
    program.Tap("グラフ");
    // The explanation came up at the first look at the graph and must not return on a later visit.
    EXPECT_FALSE(program.Says("グラフの見方"));
}

INSTANTIATE_TEST_SUITE_P(Layouts, Records, testing::Bool());

struct RecordScreen : testing::Test {
    TestFolder folder;
    Program program{folder};
    // Writes through to the store: what the tests set here appears on the screen, although this is
    // a copy of what Statistics returned.
    data::RecordData counters = program.store.Statistics();
};

TEST_F(RecordScreen, TurnsPagesWhenTheFingerLiftsAndRemembersThemByTab) {
    Open(program);
    program.stage.PointerDown({600, 250});
    // Ten moves from 600 down to 330, with a frame after each, make a slow drag. The page must
    // still be the old one until the finger lifts.
    for (float x = 600; x > 300; x -= 30) {
        program.stage.PointerMove({x, 250});
        program.stage.Step();
    }
    EXPECT_TRUE(program.Says("基本戦績"));
    program.stage.PointerUp({300, 250});
    EXPECT_TRUE(program.Says("詳細戦績"));
    program.Tap("月例会半荘");
    EXPECT_TRUE(program.Says("全体戦績"));
    program.Tap("dots");
    EXPECT_TRUE(program.Says("月例会半荘戦 戦績１"));
    program.Tap("通常対局");
    EXPECT_TRUE(program.Says("詳細戦績"));
}

TEST_F(RecordScreen, DeletesOneTabAndLeavesTheOthers) {
    counters.SetKey(0, RecordType::toufusenCount, 5);
    counters.UpdateGetsureiKaiEventIDMax(3);
    // The last argument picks the tab: true counts for 月例会東風, false for 月例会半荘.
    counters.SetGetsureiKaiData(GetsureiKaiRecordType::kyoku, 3, 6, true);
    counters.SetGetsureiKaiData(GetsureiKaiRecordType::kyoku, 3, 7, false);
    Open(program);
    // Strings together the figures of the three tabs, so "567" is 5, 6 and 7. An emptied 月例会 tab
    // adds " - ", which makes "5 - 7", while 通常対局 falls back to "0".
    const auto afterDeleting = [&](const char* deleted, const char* answer) {
        for (const char* step : {deleted, "戦績を削除", answer}) program.Tap(step);
        program.Run(1);
        std::string games;
        for (const auto& [tab, label] :
             {std::pair("通常対局", "対局数"), {"月例会東風", "プレイ回数"}, {"月例会半荘", "プレイ回数"}}) {
            program.Tap(tab);
            games += Figure(program, label);
        }
        return games;
    };
    EXPECT_EQ(afterDeleting("通常対局", "キャンセル"), "567");
    EXPECT_EQ(afterDeleting("月例会東風", "削除する"), "5 - 7");
    EXPECT_EQ(afterDeleting("通常対局", "削除する"), "0 - 7");
}

TEST_F(RecordScreen, AsksAgainForAnOnlineTabThatFailed) {
    const auto call = api::Online::GetOnlineRecord;
    counters.SetKey(0, RecordType::toufusenCount, 5);
    Open(program);
    const ExpectedError refused("refused");
    program.server.Refuse(call);
    program.Tap("フリー四麻");
    EXPECT_TRUE(program.Says("戦績を取得できませんでした"));
    program.Tap("閉じる");
    EXPECT_EQ(Figure(program, "対局数"), "5");

    // The two readable pieces add up to 4294967294, more than a signed 32-bit number holds, and
    // the odd piece between them is skipped.
    program.server.Script(call, {.record = "0ↂ2147483647ↇodd pieceↇ1ↂ2147483647", .record_sanma = "1ↂ3"});
    program.Tap("フリー四麻");
    EXPECT_EQ(Figure(program, "対局数"), "4294967294");
    EXPECT_FALSE(program.Says("戦績を削除"));
    program.Tap("フリー三麻");
    EXPECT_EQ(Figure(program, "対局数"), "3");
    EXPECT_EQ(Figure(program, "四位率"), "not shown");
    program.Tap("フリー四麻");
    const net::Form form{{"generateId", program.Id()}, {"ver", engine::programVersion}};
    // Four taps on online tabs come to three equal requests.
    EXPECT_EQ(program.server.Sent(call), std::vector(3, form));
    EXPECT_EQ(counters.GetKey(RecordType::toufusenCount), 5);
}

TEST_F(RecordScreen, CanGoWhileItWaitsForTheServer) {
    Open(program);
    program.server.Hold(api::Online::GetOnlineRecord);
    program.Tap("フリー三麻");
    // Leaves while the reply is still held, so it arrives when another records screen is open.
    ui::GoTo(program.stage.Scene(), SceneName::Title);
    ASSERT_TRUE(program.AwaitTitle());
    Open(program);
    program.server.Mend(api::Online::GetOnlineRecord);
    ASSERT_TRUE(program.AwaitReplies());
    // The three-player tab has no such figure and would give "not shown", so " - " proves that the
    // late reply did not change the tab.
    EXPECT_EQ(Figure(program, "四位率"), " - ");
}

TEST_F(RecordScreen, DrawsTheBarsOfTheGraphOneAfterTheOther) {
    // An entry is type, rank and points. The four of type 5 belong to 半荘戦, and their points add up
    // to 2147585698, beyond a signed 32-bit number; a quarter of that is the average expected
    // below.
    program.store.history.SetInheritanceString("5^1^25050|5^2^7000|5^1^70001|5^99^2147483647|3^4^0");
    Open(program);
    for (const char* step : {"グラフ", "閉じる", "フリー対局"}) program.Tap(step);
    EXPECT_FALSE(program.Shows("tool"));
    program.finger.Press("半荘戦");
    // Long enough for the second bar to have started, too short for it to reach its 7000.
    program.Run(0.15);
    ASSERT_EQ(Bars(program).size(), 2u);
    EXPECT_LT(Bars(program)[1].point, 7000);
    program.Run(0.5);
    const auto bars = Bars(program);
    ASSERT_EQ(bars.size(), 4u);
    // The bar rounds 25050 to 25100. The fills show the ends of the scale: 7000 leaves a bar empty
    // and 70001 fills it.
    EXPECT_EQ(bars[0].point, 25100);
    EXPECT_EQ(bars[1].fill, 0);
    EXPECT_EQ(bars[2].fill, 1);
    EXPECT_EQ(Figure(program, "平均点数"), "536896424");

    for (const char* step : {"trash", "削除する"}) program.Tap(step);
    // The match of type 3 goes as well, although the graph left it out.
    EXPECT_TRUE(program.store.history.GetAllData().empty());
    EXPECT_EQ(Figure(program, "平均順位"), " - ");
}

TEST_F(RecordScreen, TakesMadeUpMatchesInTheDebugMode) {
    program.store.debug.debugMode = true;
    Open(program);
    for (const char* step : {"グラフ", "閉じる", "月例会", "tool", "pointInput"}) program.Tap(step);
    program.stage.Text("31000");
    for (const char* rank : {"5", "2"}) {
        program.Tap("rankInput");
        // Selects the old rank so that typing replaces it. Rank 5 is turned down, and the points
        // typed once still serve for rank 2.
        program.stage.Press({engine::Key::SelectAll});
        program.stage.Text(rank);
        program.Tap("追加");
    }
    EXPECT_EQ(program.store.history.GetInheritanceString(), "2^2^31000");
}

}  // namespace
}  // namespace app
