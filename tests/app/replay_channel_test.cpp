/*
 * Wins a laid hand, lets the program send and list it, and watches it again in the replay channel.
 * A test goes from the win to the point changes, back to the title, and from there into the
 * channel, where a row is opened and played. The match state outlives these changes of scene, so
 * the points of the live hand can be compared with those of its replay. Other tests script the
 * lists instead and look at tabs, marks, refused requests and damaged rows.
 */
#include "app/program.h"
#include "engine/links.h"
#include "online/session.h"
#include "replays/full_lists.h"
#include "replays/laid_hand.h"
#include "replays/replay.h"
#include "support/log_lines.h"
#include "table/view/game.h"
#include "ui/scenes.h"

namespace app {
namespace {

using namespace table;

// The parameter chooses the layout. An ASSERT in a helper ends that helper and not the test, and
// it needs a void function, which is why the helper that returns points uses EXPECT.
struct ReplayChannel : testing::TestWithParam<bool> {
    void Open() {
        game.Tap("replays");
        ASSERT_TRUE(game.AwaitScene(SceneName::TV) && game.AwaitReplies());
        // The replies are in by now, and this gives the screen a moment to show them.
        game.Run(0.1);
    }
    void Watch() {
        game.Tap("tvRow");
        game.Tap("再生する");
        ASSERT_TRUE(game.AwaitScene(SceneName::Game));
    }
    // Its waits are 3m and 6m.
    void Win(const char* tiles) {
        game.current.computer = [](Table& hand, int index, bool) { return std::make_unique<Opponent>(hand, index); };
        // The state has to be prepared before the scene changes, since the game scene starts from
        // it.
        game.current.state.InitializeReproductionPlayMode(game.store, LaidHand(3, tiles, "1z2z3m"));
        game.current.state.InitializeRestartHalwayMode({});  // a record without actions goes live at once
        ui::GoTo(game.current, SceneName::Game);
        game.Tap("ロン");
    }
    void BackToTitle() {
        // Works in the game scene alone, so it has to come before the next visit to the channel.
        game.stage.Scene().Get<Game>()->Leave(SceneName::Title);
        ASSERT_TRUE(game.AwaitTitle() && game.AwaitReplies());
    }
    // Reads the result, and stops at the point changes.
    std::vector<int> PointsAtTheEnd() {
        EXPECT_TRUE(game.Await([this] { return game.Hand()->KyokuEnd(); }));
        EXPECT_TRUE(game.Until([this] { return game.Shows("pointChange"); }));
        return game.current.state.playerPoint;
    }

    TestFolder folder;
    Program game{folder, GetParam()};
};

TEST_P(ReplayChannel, AWonHandIsFoundUnderItsYakuAndWatchedAtEachSpeed) {
    Win("234m567p678s99s45m");
    const std::vector<int> live = PointsAtTheEnd();
    ASSERT_EQ(live[0], 26000);
    BackToTitle();
    EXPECT_EQ(game.server.Sent(api::History::InsertKyokuResultNewNew).size(), 1u);

    Open();
    EXPECT_TRUE(game.Says("平和"));
    EXPECT_FALSE(game.Says("視聴済み"));
    // From here on only watching counts. The three requests at the end are the three watch
    // reports, so a replay sends no result of its own.
    game.server.requests.clear();
    // One tap per replay moves on from the speed the last replay left, so the labels differ each
    // time: slow, fast, then medium.
    for (const char* speed : {"速度\n低速", "速度\n高速", "速度\n中速"}) {
        Watch();
        game.Tap("timeInterval");
        EXPECT_TRUE(game.Says(speed));
        EXPECT_FALSE(game.Shows("tehaiOpen") || game.Shows("assistTab"));
        // Twenty seconds in the background would otherwise carry the replay on unseen.
        game.stage.minimized = true;
        game.Run(20);
        EXPECT_FALSE(game.Hand()->KyokuEnd()) << "it waits for whoever watches";
        game.stage.minimized = false;
        // Whatever the speed, the replay must end with the same points as the live hand.
        EXPECT_EQ(PointsAtTheEnd(), live);
        EXPECT_FALSE(game.Shows("timeInterval")) << "nothing moves any more";
        game.Tap("戻る");
        ASSERT_TRUE(game.AwaitScene(SceneName::TV));
        EXPECT_TRUE(game.Says("視聴済み"));
    }
    const net::Form watched{{"generateId", game.Id()}, {"paifuPicupId", 1}, {"platform", 0}, {"tableIndex", 1}};
    EXPECT_EQ(game.server.Sent(api::TVPicup::InsertTvWatchHistory), std::vector(3, watched));
    EXPECT_EQ(game.server.requests.size(), 3u);
}

TEST_P(ReplayChannel, ListsWhatThePlayerHasWonSinceTheLastVisit) {
    const auto listed = [this](const char* yaku) {
        Open();
        const bool found = game.Says(yaku);
        game.Tap("back");
        return found && game.AwaitTitle();
    };
    EXPECT_TRUE(listed("まだ牌譜がありません"));
    // Both hands wait on 3m and 6m. The pair of 99s rules out 断公九, while 88s leaves nothing but
    // tiles from 2 to 8.
    for (const auto& [tiles, yaku] : {std::pair{"234m567p678s99s45m", "平和"}, {"234m567p678s88s45m", "断公九"}}) {
        Win(tiles);
        PointsAtTheEnd();
        BackToTitle();
        EXPECT_TRUE(listed(yaku)) << yaku;
    }
    // Now neither sending nor fetching works, so the list has to live on what earlier visits
    // brought.
    const ExpectedError refused("refused");
    game.server.Refuse(api::TVPicup::InsertPaifu);
    game.server.Refuse(api::TVPicup::GetPaifuPicUp);
    Win("234m567p678s99s45m");
    PointsAtTheEnd();
    BackToTitle();
    EXPECT_TRUE(listed("断公九")) << "which has arrived before";
}

TEST_P(ReplayChannel, TheTabDecidesNameSeatAndTheButtonForHands) {
    const OnlineOpen open(game.store.features);
    ScriptFullLists(game.server, 3);
    Open();
    const struct {
        const char *tab, *name;
        int seat;
        bool online;
    } tabs[] = {{"役", "あなた", 0, false}, {"高得点", "<b>名人</b>", 0, false}, {"オンライン", "わたし", 2, true}};
    for (const auto& tab : tabs) {
        game.Tap(tab.tab);
        // The tab before has just been watched, so a shared mark would show up here.
        EXPECT_FALSE(game.Says("視聴済み")) << "each tab has its own marks";
        Watch();
        EXPECT_EQ(game.Hand()->User().playerName, tab.name);
        EXPECT_EQ(game.Hand()->User().index, tab.seat);
        EXPECT_EQ(game.Shows("tehaiOpen"), tab.online);
        EXPECT_EQ(game.Shows("onlineLayout"), tab.online);
        if (tab.online) {
            game.Tap("手牌\n公開");
            EXPECT_TRUE(game.Says("手牌\n非公開") && game.Hand()->AllPlayer()[0]->IsOpen());
        }
        game.Tap("leave");
        ASSERT_TRUE(game.AwaitScene(SceneName::TV)) << "unasked";
        EXPECT_TRUE(game.Says("視聴済み")) << "the same tab again";
    }
    // Three replays were left by now, so coming back does not fetch the lists each time.
    EXPECT_EQ(game.server.Sent(api::TVPicup::GetPaifuPicUp).size(), 2u);
    EXPECT_EQ(game.server.Sent(api::Online::GetPaifu).size(), 2u);

    game.Tap("役");
    Watch();
    LogLines log;
    // Refers to the state outside the scene, so it can still be read after the replay is left. It
    // holds the record until then and is empty afterwards.
    const MatchState& match = game.current.state;
    replays::KyokuDataPrint(match);
    EXPECT_EQ(log.Take(), match.reproduction.GetStringFormat() + "\n");
    // Leaves the replay and picks the online tab, though this replay was started from 役. The last
    // check shows that the next one comes from there.
    replays::TvTabOnline(*game.stage.Scene().Get<Game>());
    ASSERT_TRUE(game.AwaitScene(SceneName::TV));
    replays::KyokuDataPrint(match);
    EXPECT_TRUE(log.Holds("KyokuData is Empty!!"));
    Watch();
    EXPECT_TRUE(game.Shows("onlineLayout")) << "from the online tab";
}

TEST_P(ReplayChannel, StaysUsableWhateverTheServerDoes) {
    const LogLines log;
    game.AwaitReplies();
    game.stage.Shared<online::Session>().OnlineActive = false;
    // Holds the reply so that the screen is seen, and left again, while it loads.
    game.server.Hold(api::TVPicup::GetPaifuPicUp);
    game.Tap("replays");
    ASSERT_TRUE(game.AwaitScene(SceneName::TV));
    EXPECT_TRUE(game.Says("読み込み中") && game.Shows("onlineFilter"));
    game.Tap("back");
    ASSERT_TRUE(game.AwaitTitle());
    game.server.Mend(api::TVPicup::GetPaifuPicUp);
    // The held request is let go first, and the next visit then fails and offers to try again.
    game.server.Refuse(api::TVPicup::GetPaifuPicUp);

    Open();
    const std::string hand(guide::TutorialReproductionData[1]);
    wire::PaifuPicUpJson many;
    // Row 5 alone names version 9.0.0, which is enough to bring up the way to the store. Rows 0,
    // 3, 6 and so on are damaged, so the newest hand that can be read is row 1. The times run
    // backwards by a second a row.
    for (int i = 0; i < 10'000; i++)
        many.paifuPicUpList.push_back({i, i == 5 ? "9.0.0" : "3.0.0", "満貫", 5, i % 3 ? hand : "damaged", "1", "",
                                       data::ToText(game.store.now() - std::chrono::seconds(i))});
    game.server.Script(api::TVPicup::GetPaifuPicUp, many);
    game.Tap("もう一度");
    game.Tap("ストアへ");
    EXPECT_EQ(game.stage.Shared<engine::Links>().Opened(), std::vector<std::string>{data::MarketURL});
    game.Tap("高得点");
    Watch();  // and no second warning is in the way
}

INSTANTIATE_TEST_SUITE_P(Layouts, ReplayChannel, testing::Bool());

}  // namespace
}  // namespace app
