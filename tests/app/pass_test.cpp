/*
 * Plays the season pass through the running program against the real server in the same process,
 * from the points a match earns to the settlement at the month's end. A test first puts the server
 * in a state, by booking a match, granting points or moving its time ahead, and then visits the
 * online home so that the game loads that state. Order matters: what is changed or scripted on the
 * server must come before the visit that is to show it. Results are read on screen, in the game's
 * own records and in the server's books, which have to agree.
 */
#include "app/challenges.h"
#include "app/pass_visit.h"
#include "economy/pass/manager.h"
#include "net/general.h"
#include "server/economy/wallet.h"
#include "server/online/booking.h"
#include "server/pass/points.h"
#include "support/rivals.h"
#include "ui/labels.h"
#include "ui/modal.h"
#include "wire/general.h"

namespace app {
namespace {

using namespace std::chrono_literals;
using wire::RewardType;

// What the server has booked, as against Program::Balance, which gives what the game believes.
// Comparing the two shows a reward that was credited on one side only. The result comes out
// through the captured reference, because the work given to OnServer returns nothing.
int Balance(Program& game, RewardType type) {
    int balance = 0;
    game.OnServer([&](server::Call& call) { balance = server::BalanceOf(call, type); });
    return balance;
}

// The rows build on each other, since the store and the server live through all six visits. The
// second has a match and a cleared challenge, and opens the challenges alone. The help on the pass
// waits for the third, and the chart, though still due, skips the fourth because no match came
// before it.
TEST(SeasonPass, ANewcomerIsToldOneThingAtATimeAndOnlyAfterAMatch) {
    const TestFolder folder;
    Program game(folder);
    // Program sets both help flags for the player it registers, so they are cleared here to make
    // him a newcomer to the pass again.
    game.store.saveData.battlePassHelp = false;
    game.store.saveData.isShowBattlePassChartHelp = false;
    WantChallenges(game);
    const struct {
        bool afterMatch, clearsChallenge;
        const char* opens;
    } visits[] = {{false, false, ""}, {true, true, "ミッション"},      {true, false, "嵐雀パスとは"},
                  {false, false, ""}, {true, false, "打ち筋チャート"}, {true, false, ""}};
    for (const auto& visit : visits) {
        if (visit.afterMatch) game.OnServer([](server::Call& call) { server::BookEnd(call, {}, {}, {.rank = 4}); });
        if (visit.clearsChallenge) game.stage.Shared<economy::HeldChallenges>().Advance([](int, int) { return true; });
        ui::GoTo(game.stage.Scene(), SceneName::Title);
        ASSERT_TRUE(game.AwaitTitle());
        VisitHome(game);
        std::string opened;
        // Titles are noted before anything is pressed, since closing a dialog would take its title
        // away. A title stays for many frames and is added once. Two dialogs in one visit would
        // join into one longer string and fail the comparison below.
        ASSERT_TRUE(game.Await([&] {
            for (const char* title : {"嵐雀パスとは", "打ち筋チャート", "ミッション"})
                if (game.Says(title) && opened.find(title) == opened.npos) opened += title;
            return !game.finger.Press("閉じる") && !game.finger.Press("close") && !ui::IsDialogOpen(game.stage.Scene());
        }));
        EXPECT_EQ(opened, visit.opens);
    }
}

// One match played to its end, followed by its gain, the claim of the first reward, and a second
// match that is only booked on the server.
TEST(SeasonPass, AMatchFillsTheGaugeAndBringsTheFirstReward) {
    const TestFolder folder;
    Program game(folder);
    VisitPass(game);
    game.stage.Shared<net::General>().Apply({.id = 28, .int2 = 1});  // gains are worth a load all the same
    EXPECT_EQ(game.stage.Scene().Need("pass").All<ui::Gauge>().front()->label, "0/20");

    game.Tap("play0");
    ASSERT_TRUE(game.Until([&] { return game.Shows("onlineResult"); }));
    // At most one press a frame: a dialog over the result is closed first, and the way home is
    // tried only when there is none.
    ASSERT_TRUE(game.Await([&] {
        if (!game.finger.Press("閉じる")) game.finger.Press("onlineHome");
        return game.stage.CurrentScene() == SceneName::OnlineHome;
    }));
    EXPECT_TRUE(game.AwaitWords("対局に参加"));
    EXPECT_TRUE(game.Says("RP:30"));
    EXPECT_TRUE(game.Says("パス報酬を受け取る"));
    EXPECT_TRUE(PassOf(game).ReachedButLocked().empty()) << "everybody has the paid track";

    // Read before the claim, because the match itself may have changed the coins. Only the
    // difference of 100 belongs to the reward.
    const int coins = game.Coins();
    game.Tap("pass");
    game.Tap(RewardAt(game, 1, 1));
    EXPECT_TRUE(game.AwaitWords("×100"));
    for (const char* step : {"閉じる", "close"}) game.Tap(step);
    EXPECT_FALSE(game.Says("パス報酬を受け取る"));
    EXPECT_EQ(game.Coins(), coins + 100);
    EXPECT_EQ(Balance(game, RewardType::Coin), coins + 100);

    VisitPass(game);
    game.Run(0.3);
    EXPECT_FALSE(game.Says("対局に参加")) << "a gain shows once";

    game.OnServer([](server::Call& call) { server::BookEnd(call, {}, {}, {.rank = 4}); });
    VisitPass(game);
    // The words must be awaited first. Before the gain appears passGain is not shown either, so
    // the second wait alone would be over at once.
    EXPECT_TRUE(game.AwaitWords("対局に参加") && game.AwaitShown("passGain", false));
    game.Run(0.1);
    EXPECT_TRUE(game.Says("パス報酬を受け取る")) << "the gauge is full when the words have gone";
}

// The match is booked, but the load that would bring its gain fails and the player lands on the
// title. The next visit must still show the 20 points of a fourth place, so a failed load may not
// use the gain up.
TEST(SeasonPass, GainsWaitForAVisitThatShowsThem) {
    const TestFolder folder;
    Program game(folder);
    game.OnServer([](server::Call& call) { server::BookEnd(call, {}, {}, {.rank = 4}); });
    const ExpectedError cut("GetOnline");
    game.server.Cut(api::Online::GetOnline);
    VisitPass(game);
    ASSERT_TRUE(game.AwaitTitle());
    game.server.Mend(api::Online::GetOnline);
    VisitPass(game);
    EXPECT_TRUE(game.Says("RP:20"));
}

// Four seasons, 30 days apart, with 2000 points given in each. The comparison takes in the number
// of icons as well as their values, so a repeated icon or a fourth one fails it.
TEST(SeasonPass, AnIconThatComesRoundAgainIsPaidInPointsOnce) {
    const TestFolder folder;
    Program game(folder);
    std::vector<int> icons;
    for (int month = 0; month < 4; month++) {
        game.server.ahead = std::chrono::days(30 * month);
        GivePassPoints(game, 2000);
        VisitPass(game);
        for (const auto& reward : PassOf(game).battlePassRewardList)
            if (reward.item_type == int(RewardType::Icon)) icons.push_back(reward.item_volume);
    }
    EXPECT_TRUE(std::ranges::is_permutation(icons, server::PassIcons)) << "one a month, and none in the fourth";

    // The server's time still stands in the fourth month, where this reward of level 30 is paid in
    // icon points. The same claim goes straight to the server twice, past the game, and 100 points
    // in all may come of it.
    const int before = Balance(game, RewardType::IconPoint);
    const std::string claim =
        "generate_id=" + game.Id() + "&isVideo=0&reward_id=" + std::to_string(PassOf(game).RewardsOf(30)[1].id);
    for (int i = 0; i < 2; i++) game.server.real.Answer(api::BattlePass::GetReward.path, claim, game.server.Now());
    EXPECT_EQ(Balance(game, RewardType::IconPoint), before + 100);
}

// One server and one folder serve all three claims, so the player stays the same and the coins add
// up: 1600, 1700 and 1800, a reward of 100 each time. Each claim gets a program of its own, and a
// second one then looks at what is left of it.
TEST(SeasonPass, ARewardIsCreditedOnceWhateverBecomesOfTheClaim) {
    const TestFolder folder;
    TestServer server;
    // The inner block ends the first program before the second opens the same store. The second
    // has only the server's word for the reward: it must find it acquired, and a further claim
    // must be answered with an error.
    const auto coinsAfter = [&](int level, const std::function<void(Program&, const std::string&)>& claim) {
        {
            Program game(folder, {.server = &server});
            GivePassPoints(game, 200);
            VisitPass(game);
            game.Tap("pass");
            claim(game, RewardAt(game, level, 1));
        }
        server.Mend(api::BattlePass::GetReward);
        Program game(folder, {.server = &server});
        VisitPass(game);
        const auto reward = PassOf(game).RewardsOf(level)[1];
        EXPECT_EQ(PassOf(game).StateOf(reward), economy::RewardState::Acquired);
        const std::string again = "generate_id=" + game.Id() + "&isVideo=0&reward_id=" + std::to_string(reward.id);
        EXPECT_NE(wire::Decode<wire::BattlePassRewardJson>(
                      server.real.Answer(api::BattlePass::GetReward.path, again, server.Now()).body)
                      ->error,
                  "");
        EXPECT_EQ(game.Coins(), Balance(game, RewardType::Coin));
        return game.Coins();
    };
    // Two presses while the first is still unanswered. The second goes straight to the button's
    // signal, so it counts even if something covers the button by then. Only one request may have
    // left.
    EXPECT_EQ(coinsAfter(1,
                         [](Program& game, const std::string& reward) {
                             game.server.Hold(api::BattlePass::GetReward);
                             game.Tap(reward);
                             game.stage.Scene().Need<engine::Button>(reward).clicked.Send();
                             game.server.Mend(api::BattlePass::GetReward);
                             EXPECT_TRUE(game.AwaitWords("×100"));
                             EXPECT_EQ(game.server.Sent(api::BattlePass::GetReward).size(), 1u);
                         }),
              1600);
    // The player is told that the connection failed, yet after the restart the reward is acquired
    // and the coins have gone from 1600 to 1700.
    EXPECT_EQ(coinsAfter(4,
                         [](Program& game, const std::string& reward) {
                             const ExpectedError cut("GetReward");
                             game.server.Cut(api::BattlePass::GetReward);
                             game.Tap(reward);
                             EXPECT_TRUE(game.AwaitWords("通信に失敗しました"));
                         }),
              1700);
    // The server books the claim, but its reply is dropped here and the game ends as in a crash,
    // without quitting. The claim must be the last request sent, so nothing else may be asked for
    // between the tap and the answer.
    EXPECT_EQ(coinsAfter(7,
                         [](Program& game, const std::string& reward) {
                             game.server.Hold(api::BattlePass::GetReward);
                             game.Tap(reward);
                             game.server.Answer(game.server.requests.back());
                             game.killed = true;
                         }),
              1800);
}

// The same reward of 10 points with and without adverts. A watched video makes it 10 x 1.2 = 12,
// on screen, in the server's books and in the game's balance.
TEST(SeasonPass, AVideoMultipliesPointsWhereThereAreVideos) {
    for (const bool adverts : {false, true}) {
        const TestFolder folder;
        TestServer server(server::Database::InMemory, {.adverts = adverts});
        Program game(folder, {.server = &server});
        GivePassPoints(game, 60);
        VisitPass(game);
        CloseDialogs(game);
        game.Tap("pass");
        game.Tap(RewardAt(game, 2, 1));
        if (adverts) {
            EXPECT_TRUE(game.Says("動画視聴で報酬1.2倍！") && game.Says("x12"));
            game.Tap("動画を見る");
            // Nothing signals the end of the video here, so this time has to cover it before its
            // close button is wanted.
            game.Run(8);
            game.Tap("close");
        }
        EXPECT_TRUE(game.AwaitWords(adverts ? "×12" : "×10"));
        EXPECT_EQ(Balance(game, RewardType::IconPoint), adverts ? 12 : 10);
        EXPECT_EQ(game.Balance(RewardType::IconPoint), adverts ? 12 : 10);
    }
}

// With freePass off, the paid places can be looked at but not claimed: none of the touches before
// the track is given may send a request.
TEST(SeasonPass, ThePaidTrackIsNotSoldButGivenAndItsTitleCanBeWornAtOnce) {
    const TestFolder folder;
    Program game(folder);
    game.server.real.options.freePass = false;
    GivePassPoints(game, 180);
    VisitPass(game);
    game.Tap("pass");
    game.Tap(RewardAt(game, 1, 0));
    EXPECT_TRUE(game.Says("販売していません"));
    game.Tap("close");
    game.Tap(RewardAt(game, 5, 0));
    EXPECT_TRUE(game.stage.Scene().Need(RewardAt(game, 5, 0)).Need("degreeInfo").IsActive());
    EXPECT_TRUE(game.server.Sent(api::BattlePass::GetReward).empty());
    for (const char* step : {"orHelp", "close", "pass"}) game.Tap(step);
    EXPECT_FALSE(game.Shows("orHelp")) << "the choice is explained once";

    // The track is given on the server alone. The game learns of it with the next visit, and until
    // then the title stays locked.
    GivePaidTrack(game);
    VisitPass(game);
    game.Tap("pass");
    game.Tap(RewardAt(game, 5, 0));
    game.Tap("今すぐセット");
    EXPECT_TRUE(game.AwaitWords("獲得した称号をセットしました"));
    // The reward's volume is the number of the title itself, so it can be compared with what the
    // save data and the server say the player wears.
    const int degree = PassOf(game).RewardsOf(5)[0].item_volume;
    EXPECT_EQ(game.store.saveData.userDegree, degree);
    game.OnServer([&](server::Call& call) {
        EXPECT_EQ(server::LooksOf(call, 1).degree, degree);
        EXPECT_EQ(server::LooksOf(call, 1).paid, 1);
    });
}

// Points are earned in one season and left unclaimed until the next has begun. The visit after the
// change pays them out, and a further visit must neither open a dialog nor add a coin.
TEST(SeasonPass, TheMonthsEndIsSettledOnce) {
    const TestFolder folder;
    Program game(folder);
    game.server.real.options.freePass = false;
    GivePassPoints(game, 2080);
    VisitPass(game);
    game.Tap("pass");
    EXPECT_TRUE(game.Says("あなたが獲得できる報酬がたくさんあります"));
    game.Tap("閉じる");
    // Makes the choice at level 5 by hand, so that the settlement has one choice to respect and
    // the others to make itself.
    game.Tap(RewardAt(game, 5, 2));
    game.Tap("閉じる");
    EXPECT_FALSE(game.Says("あなたが獲得できる報酬")) << "once a season";

    game.server.ahead = std::chrono::days(20);
    VisitPass(game);
    game.Tap("受け取る");
    EXPECT_TRUE(game.Says("未受け取りのアイテムを"));
    for (const char* step : {"閉じる", "受け取る"}) game.Tap(step);
    EXPECT_TRUE(game.Says("ボーナスを受け取りました"));
    game.Tap("閉じる");
    EXPECT_TRUE(game.Says("嵐雀パス 2026年2月")) << "the new season's offer";
    // The first of each choice, but for the one that was made above, and the first additional level.
    EXPECT_EQ(game.Coins(), 1500 + 2150 + 100);
    EXPECT_EQ(Balance(game, RewardType::IconPoint), 160);

    VisitPass(game);
    EXPECT_FALSE(ui::IsDialogOpen(game.stage.Scene()));
    EXPECT_EQ(game.Coins(), 3750);
    // The 2080 points stay with the old season.
    EXPECT_EQ(PassOf(game).Rate(), 0);
}

TEST(SeasonPass, WhoHeldThePaidTrackIsOfferedItAgainAndGetsABonusForIt) {
    const TestFolder folder;
    Program game(folder);
    game.server.real.options.freePass = false;
    GivePaidTrack(game);
    VisitPass(game);
    game.server.ahead = std::chrono::days(20);
    VisitPass(game);
    game.Tap("close");
    EXPECT_TRUE(game.Says("今月も嵐雀パスを続けると"));

    GivePaidTrack(game);
    // Put in before the visit whose load it changes. It adds a win to the gains, to show that they
    // wait: the bonus has its dialog first, and the win appears once that is closed.
    Amend(game.server, api::Online::GetOnline,
          [](wire::OnlineJson& season) { season.battlePassGetRates.push_back({wire::BattlePassRateGetType::Win, 0}); });
    VisitPass(game);
    EXPECT_TRUE(game.AwaitWords("60RP"));
    EXPECT_FALSE(game.Says("今月も嵐雀パスを続けると") || game.Says("1位を獲得"));
    game.Tap("閉じる");
    EXPECT_TRUE(game.AwaitWords("1位を獲得"));
}

// The season is cut to 66 seconds and the sale is given three hours. The countdown still shows
// less than ten seconds, so the sale is bound by the season's end and not by its own limit, and it
// closes while the season is still running.
TEST(SeasonPass, TheLastDayEndsTheSaleListsWhatIsLockedAndThenEndsTheSeason) {
    const TestFolder folder;
    Program game(folder);
    game.server.real.options.freePass = false;
    GivePassPoints(game, 480);
    Amend(game.server, api::BattlePass::GetSeasonData,
          [](auto& pass) { pass.battlePassSeasonData->endDateTimeSpan = 66s; });
    Amend(game.server, api::Online::GetOnline, [](wire::OnlineJson& season) {
        season.sale_battlepass = {
            .title = "大安売り", .rest_hide_time = 1, .mst_product_id = wire::product::BattlePassSale, .limit = 3h};
    });
    VisitPass(game);
    game.Tap("pass");
    EXPECT_TRUE(game.Says("シーズンが変わると受け取れなくなる"));
    game.Tap("特典を見る");
    EXPECT_TRUE(game.Says("大安売り") && game.Says("あと00:00:0"));
    game.Run(6);
    EXPECT_FALSE(game.Says("大安売り") || game.Says("あと00:00:0"));
    for (const char* step : {"close", "passOffer"}) game.Tap(step);
    EXPECT_TRUE(game.Says("嵐雀パスの特典") && !game.Says("大安売り")) << "opened after its end";
    EXPECT_TRUE(game.AwaitWords("シーズンが終了しました"));
    EXPECT_TRUE(game.AwaitTitle());
}

TEST(SeasonPass, MatchesEarnByRankTrackMembershipAndTicket) {
    const TestFolder folder;
    Program game(folder);
    // The points before are taken off and those after added within one piece of server work, so
    // the result is what this match alone brought.
    const auto earned = [&game](int rank) {
        int points = 0;
        game.OnServer([&](server::Call& call) {
            points = -server::PassStateOf(call).rate;
            server::BookEnd(call, {}, {}, {.rank = rank});
            points += server::PassStateOf(call).rate;
        });
        return points;
    };
    EXPECT_EQ(earned(1), 30);
    EXPECT_EQ(earned(1), 40);
    EXPECT_EQ(earned(4), 20);
    // What is given stays for the matches that follow, so the order counts. For second place the
    // track gives 30, membership makes it 30 x 1.5 = 45, and the ticket doubles that to 90.
    GivePaidTrack(game);
    EXPECT_EQ(earned(2), 30);
    game.server.Run({"member", "1", "0"});
    EXPECT_EQ(earned(2), 45);
    game.server.Run({"grant", "1", "10", "60"});
    EXPECT_EQ(earned(2), 90);
}

TEST(SeasonPass, TheServerMayAskForFewerLoadsAndForReportsOfThem) {
    const TestFolder folder;
    Program game(folder);
    VisitPass(game);
    game.stage.Shared<net::General>().Apply({.id = 28, .int1 = 1, .int2 = 1});
    // Tells whether a set-up led to a request, by counting those sent before and after. The
    // replies are awaited so that one call is finished before the next is judged.
    const auto loads = [&game](bool reload = false) {
        const std::size_t before = game.server.Sent(api::BattlePass::GetSeasonData).size();
        game.stage.Scene().Get<economy::BattlePassManager>()->SetUp({}, reload, [](bool) {});
        game.AwaitReplies();
        return game.server.Sent(api::BattlePass::GetSeasonData).size() > before;
    };
    const auto pass = [&clock = game.stage.clock](std::chrono::minutes time) { clock.SetNow(clock.Now() + time); };
    // Nine minutes after the visit the held season still serves, and at ten it is loaded anew. The
    // clock is not moved on after that, so the later loads have other causes: nothing held, a
    // forced reload and a failed one.
    pass(9min);
    EXPECT_FALSE(loads());
    pass(1min);
    EXPECT_TRUE(loads());
    EXPECT_EQ(game.server.Sent(api::History::InsertFrontErrorHistory).size(), 1u);

    game.stage.Shared<economy::HeldPass>().BattlePassJson.reset();
    EXPECT_TRUE(loads()) << "nothing is held";
    const ExpectedError refusal("refused");
    game.server.Refuse(api::BattlePass::GetSeasonData);
    EXPECT_TRUE(loads(true));
    game.server.Script(api::BattlePass::GetSeasonData, {});
    EXPECT_TRUE(loads()) << "after a failure";
    EXPECT_FALSE(game.Shows("pass")) << "no season";
}

// The player's two games fall short of the number required, so he is told how many are missing. In
// the defence list the shares are 1 of 16 hands, 6.25, and 4 of 16, 25.00.
TEST(SeasonPass, RankingsAreForHoldersOnceTheyArePublished) {
    const TestFolder folder;
    Program game(folder);
    game.server.real.options.freePass = false;
    AddRival(game.server, server::League::Tonpu, {.player = 1, .games = 2, .tensu = 900}, "すずめ");
    AddRival(game.server, server::League::Tonpu, {.games = 4, .tensu = 120, .top = 3, .hands = 16, .hoju = 4},
             "<b>攻め</b>");
    AddRival(game.server, server::League::Tonpu, {.games = 3, .tensu = 40, .hands = 16, .hoju = 1}, "守り");
    VisitPass(game);
    for (const char* step : {"pass", "ランキング"}) game.Tap(step);
    EXPECT_TRUE(game.Says("有効なあいだ見られます"));

    GivePaidTrack(game);
    VisitPass(game);
    for (const char* step : {"pass", "ランキング", "守備"}) game.Tap(step);
    ASSERT_TRUE(game.AwaitWords("規定数まで"));
    EXPECT_TRUE(game.Says("2026年1月") && game.Says("6.25") && game.Says("25.00"));
    // Puts the names of the last form's fields in a row, followed by the value of the last field.
    // One comparison thus covers the fields, their order and the mode asked for, which the two
    // calls write differently: 0 and Tonpu.
    const auto sent = [&game](auto call) {
        const net::Form form = game.server.Sent(call).back();
        std::string names;
        for (const net::Field& field : form) names += field.name + " ";
        return names + form.back().value;
    };
    EXPECT_EQ(sent(api::Online::GetOnlineBattlePassRankingFirst), "generateId eventId type ver platform hanchan 0");
    EXPECT_EQ(sent(api::Online::GetOnlineBattlePassRanking), "generateId eventId type ver platform hanchan Tonpu");
    game.Tap("rank1");
    EXPECT_EQ(game.server.Sent(api::Online::GetUserOnline).back()[1], net::Field("userId", 3));
    game.Tap("close");
    const ExpectedError refusal("refused");
    game.server.Refuse(api::Online::GetOnlineBattlePassRanking);
    game.Tap("先月");
    EXPECT_TRUE(game.Says("通信に失敗しました"));
    game.Run(3.5);
    EXPECT_FALSE(game.Says("規定数"));
    for (const char* step : {"lastMonth", "半荘戦", "東風戦", "thisMonth"}) game.Tap(step);
    // Counts from the start of the test. The opening and the five changes of view since then come
    // to three requests, so going back to a view does not ask again.
    EXPECT_EQ(game.server.Sent(api::Online::GetOnlineBattlePassRankingFirst).size(), 3u) << "each mode once";

    // In the new season the track has to be given again. Its ranking is not out yet, so even a
    // holder sees only the time that remains.
    game.server.ahead = std::chrono::days(17);
    GivePaidTrack(game);
    VisitPass(game);
    for (const char* step : {"close", "閉じる", "pass", "ランキング"}) game.Tap(step);
    EXPECT_TRUE(game.Says("ランキング公開まであと"));
}

}  // namespace
}  // namespace app
