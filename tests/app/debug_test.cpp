/*
 * Drives the developer's tools of the game through its buttons and keys, and checks what they
 * change in the hand, in the log and in later matches. Each test starts its own Program on a fresh
 * folder, mostly with Developer(), reaches a table through SitDown, and then opens the panel with
 * "tool". Results are read from the screen, from the debug log through Logged, or from the match
 * state. The tools act on state in the store, so a choice has to be made before the deal or turn
 * it is meant to affect.
 */
#include "app/developer.h"
#include "app/online.h"
#include "app/pupil.h"
#include "cpu/ai_player.h"
#include "debug/analyses.h"
#include "guide/lessons/tutorials.h"
#include "rules/hai_utility.h"
#include "support/expected_error.h"
#include "support/log_lines.h"

namespace app {
namespace {

using engine::Key;

// Searches the whole list for a part of an entry, so a line logged by an earlier step of the same
// test counts too.
bool Logged(Program& game, std::string_view words) {
    return std::ranges::any_of(game.store.debug.logList,
                               [words](const std::string& entry) { return entry.find(words) != entry.npos; });
}

// Touches nothing but the buttons between two hands.
bool LetItPlay(Program& game, const std::function<bool()>& until) {
    // The condition is asked before each frame, for at most 216000 frames, so a condition that
    // never comes true ends in a failure and not in an endless run.
    for (int frame = 0; frame < 60 * 3600 && !until(); frame++) {
        // Starting with frame 0, every 30th frame tries "next" and falls back to the button that
        // ends the match only if "next" could not be pressed.
        if (frame % 30 == 0 && !game.finger.Press("next")) game.finger.Press("対局を終える");
        game.stage.Step();
    }
    // Asks once more after the loop has seen it come true, so a condition with side effects must
    // bear a further call.
    return until();
}

TEST(DebugTools, AreOutOfReachInANormalStart) {
    const TestFolder folder;
    // Sets the flag of the substitute without the developer's option. The tile still held as tsumo
    // at the end shows that the flag alone plays no turn for the user.
    Program game(folder,
                 Launch{.prepare = [](engine::Stage& stage) { ui::StoreOf(stage.Scene()).debug.userUseAi = true; }});
    EXPECT_FALSE(game.finger.Press("debug"));
    SitDown(game);
    game.stage.Press({Key::N});
    game.Run(5);
    EXPECT_FALSE(game.Shows("debugPanel") || game.Says("クリップボード"));
    EXPECT_TRUE(game.Hand()->User().tsumo);
}

TEST(DebugTools, SeatTheUserElsewhereButNotInALesson) {
    const TestFolder folder;
    Program game(folder, Developer());
    for (const char* step : {"debug", "席1", "close"}) game.Tap(step);
    SitDown(game);
    EXPECT_EQ(game.Hand()->User().index, 1);
    // The choice of seat 1 is not taken back before the lesson starts, so the lesson has to work
    // in spite of it.
    game.stage.Load(SceneName::Title);
    ASSERT_TRUE(game.AwaitTitle());
    game.stage.Shared<guide::Tutorials>().TutorialStart(1, true);
    EXPECT_TRUE(Pupil(game).GoTo());
}

TEST(DebugTools, DoNotDealAReplayAnew) {
    const TestFolder folder;
    Program game(folder, Developer());
    for (const char* step : {"debug", "再生する", "tool"}) game.Tap(step);
    // Shows that the panel is open; without this, the missing button for a new deal would prove
    // nothing.
    EXPECT_TRUE(game.Says("進行"));
    EXPECT_FALSE(game.Says("配り直す"));
}

TEST(DebugTools, ComeWithTheWizardAndGoWithTheirButton) {
    const TestFolder folder;
    // Has the developer's option but the debug mode still off, so it is the press on "debug" that
    // has to switch it on.
    Program game(folder, Developer(false, false));
    game.Tap("debug");
    EXPECT_TRUE(game.store.debug.debugMode);
    EXPECT_FALSE(game.finger.Press("play"));  // the wizard is open
    game.stage.Load(SceneName::Title);
    for (const char* step : {"debug", "DialogDebugButton"}) game.Tap(step);
    EXPECT_TRUE(game.Says("麻雀を楽しんで頂けてますか？"));
    for (const char* step : {"close", "デバッグを終える"}) game.Tap(step);
    EXPECT_FALSE(game.store.debug.debugMode);
}

// Deals a chosen hand, plays it to its end, then replays its record and expects the same tiles and
// points.
TEST(DebugTools, DealAPresetThatReplaysAndForceDrawsAndDiscards) {
    const TestFolder folder;
    Program game(folder, Developer());
    data::Debug& debug = game.store.debug;
    constexpr int choices[] = {0, 0, 0, 0, 0, 9, 9, 9, 18, 18, 18, 33, 33};  // five of one kind
    for (std::size_t slot = 0; slot < 13; slot++) debug.SetTehaiChoice(0, slot, choices[slot]);
    SitDown(game);
    game.Tap("tool");
    // Changes slot 12 from 33 to 32, the choice of "Hatsu", so that slots 11 and 12 now ask for
    // two different tiles.
    game.Tap("slot12");
    game.Tap("Hatsu");
    game.Tap("席0に配る");
    game.Tap("進行");
    game.Tap("ツモを固定の牌");
    game.Tap("M3");
    // SitDown has already dealt a hand, so the choices made in the panel need a new deal before
    // they can be seen in it.
    game.Tap("配牌");
    game.Tap("配り直す");
    game.Tap("close");
    // There may be no hand, or one without tiles, while the new deal is under way.
    ASSERT_TRUE(game.Await([&] { return game.Hand() && !game.Hand()->User().teHai.empty(); }));
    const std::string dealt = HaiListNormalize(game.Hand()->User().teHai, true);
    const rules::IDCount held = CreateIDCount(game.Hand()->User().teHai);
    // Only four tiles of a kind exist, so the fifth choice of 0 cannot be met and is the one tile
    // reported in the log. The other twelve are 4 + 3 + 3 + 1 + 1; the thirteenth is left open and
    // may raise another count, hence the "at least". The counts are indexed by other numbers than
    // the choices: 9 is found at 10, and 18 at 20.
    EXPECT_TRUE(held[0] == 4 && held[10] >= 3 && held[20] >= 3 && held[42] >= 1 && held[44] >= 1);
    EXPECT_TRUE(Logged(game, "設定できない手牌があったよ 1個"));
    EXPECT_EQ(game.stage.preferences->GetInt("TEhAIPREFS_0_12"), 32);
    ASSERT_TRUE(game.Until([&] { return game.Hand()->User().tsumo; }));
    EXPECT_EQ(game.Hand()->User().tsumo->haiName, rules::HaiName::M3);

    ASSERT_TRUE(game.Until([&] { return game.Hand()->KyokuEnd(); }));
    const std::string record = game.current.state.reproduction.GetStringFormat();
    const int point = game.Hand()->User().Point();
    game.stage.Load(SceneName::Title);
    game.Tap("debug");
    game.Tap("record");
    game.stage.Text("nonsense");
    {
        // Lives only in this block, so the error is expected from the nonsense alone and not from
        // the real record below.
        const ExpectedError unread("errorNum = 2");
        game.Tap("再生する");
        EXPECT_EQ(unread.Count(), 1);
    }
    // Replaces the nonsense in the field as a whole.
    game.stage.Scene().Need<engine::InputField>("record").SetText(record);
    game.Tap("notes");
    game.stage.Text("1=2|1|3:15");
    game.store.saveData.restartHalfwayData = "";
    game.Tap("再生する");
    ASSERT_TRUE(game.Await([&] { return game.Hand() && !game.Hand()->User().teHai.empty(); }));
    EXPECT_EQ(HaiListNormalize(game.Hand()->User().teHai, true), dealt);
    EXPECT_TRUE(game.AwaitWords("ユーザー1が\nDisconnectになったよ"));
    ASSERT_TRUE(game.Until([&] { return game.Hand()->KyokuEnd(); }));
    EXPECT_EQ(game.Hand()->User().Point(), point);
}

TEST(DebugTools, AComputerDiscardsWhatItIsTold) {
    const TestFolder folder;
    Program game(folder, Developer());
    game.current.computer = cpu::MakeAIPlayer;
    game.store.debug.StartTeHaiDebugActive[1] = true;
    // Slot 0 asks for choice 1, the M2 to be discarded, and slots 1 to 12 for 22 to 33, so no
    // choice occurs twice.
    for (std::size_t slot = 0; slot < 13; slot++)
        game.store.debug.SetTehaiChoice(1, slot, slot == 0 ? 1 : 21 + int(slot));
    SitDown(game);
    game.Tap("tool");
    game.Tap("進行");
    game.Tap("打牌を固定の牌");
    game.Tap("M2");
    game.Tap("打牌を固定の席");
    game.Tap("席1");
    game.Tap("close");
    const rules::HaiList& discards = game.Hand()->AllPlayer()[1]->daHaiAllList;
    // The count is taken when the condition is made, after the panel has closed, so a discard from
    // before the order does not pass for an obedient one.
    ASSERT_TRUE(game.Until([&, before = discards.size()] { return discards.size() > before; }));
    EXPECT_EQ(discards.back()->haiName, rules::HaiName::M2);
}

TEST(DebugTools, ASubstitutePlaysAMatchThatLookingDoesNotChange) {
    // Each run has its own folder and Program, so nothing saved by the first can reach the second.
    const auto play = [](bool looks) {
        const TestFolder folder;
        Program game(folder, Developer());
        game.current.computer = cpu::MakeAIPlayer;
        SitDown(game);
        game.Tap("tool");
        game.Tap("進行");
        game.Tap("daiuchi");
        EXPECT_TRUE(Logged(game, "Lv3で代打ちを開始！！") && game.Shows("userUseAiFilter"));
        game.Tap("close");
        std::set<std::string> told;
        int frame = 0;
        const LogLines log;
        EXPECT_TRUE(LetItPlay(game, [&] {
            table::MahjongManager* hand = game.Hand();
            // Without looks, the frame counter is not even advanced. With them, every 211th frame
            // runs all analyses on the user's hand, provided that there is a hand with tiles.
            if (looks && ++frame % 211 == 0 && hand && !hand->User().teHai.empty())
                for (const debug::Analysis& analysis : debug::Analyses())
                    if (!analysis.tell(hand->User()).empty()) told.insert(analysis.label);
            return game.Shows("ways");
        }));
        if (looks) EXPECT_GE(told.size(), 17u);  // the others need a win in the hand, or a riichi
        return std::pair(game.current.state.playerPoint, game.current.state.reproduction.GetStringFormat());
    };
    // Rests on two undisturbed matches being the same. An analysis that changed the hand, or used
    // up a random number of the match, would show up in the points or the record.
    EXPECT_EQ(play(true), play(false));
}

TEST(DebugTools, ThePanelRunsWhatIsChosenAndHearsItsKeys) {
    const TestFolder folder;
    Program game(folder, Developer(true));
    SitDown(game);
    game.Tap("tool");
    game.Tap("解析");
    game.Tap("実行");
    EXPECT_TRUE(game.Says("シャンテン数:\n通常"));
    // The clipboard holds a backslash and an "n", two characters, which the screen has to show as
    // a line break.
    game.stage.fromClipboard = [] { return "秘密\\nです"; };
    game.stage.Press({Key::N});
    EXPECT_TRUE(game.Says("秘密\nです"));
    EXPECT_EQ(game.current.state.debugSendString.find("秘密"), std::string::npos);
    LogLines log;
    game.stage.Press({Key::S});
    EXPECT_TRUE(log.Holds("SaveRestartHalfwayData\n" + game.store.saveData.restartHalfwayData.Get()));
}

TEST(DebugTools, AnOnlineHandHasAPageOfItsOwnAndCanBePlayedByTheSubstitute) {
    const TestFolder folder;
    Program game(folder, Developer());
    game.store.debug.userUseAi = true;
    GoToTable(game);
    // With userUseAi set before the table is reached, the user's three discards are left to the
    // substitute.
    ASSERT_TRUE(game.Await([&] { return game.Hand() && game.Hand()->User().daHaiAllList.size() == 3; }));
    EXPECT_TRUE(Logged(game, "ai打牌思考終了") && Logged(game, "エラーが無効になったよ！"));
    game.Tap("tool");
    EXPECT_FALSE(game.Says("配り直す"));
    game.Tap("通信");
    EXPECT_TRUE(game.Says("接続状態\n"));
    // Errors were already switched off on the way here, as the log has just shown, so a single
    // press on their button switches them on.
    for (const char* button : {"ランダムに鳴く", "エラーの切り替え", "手牌と待機を書き出す"}) game.Tap(button);
    for (const char* line : {"0％の確立でランダムに鳴くよ", "エラーが有効になったよ！", "paifuCount "})
        EXPECT_TRUE(Logged(game, line)) << line;
    EXPECT_TRUE(game.Await([&] { return game.Hand()->KyokuEnd(); }));
}

}  // namespace
}  // namespace app
