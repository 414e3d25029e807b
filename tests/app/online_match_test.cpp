/*
 * Plays online tables with whole games and compares what they show with what the server's referee
 * knows. Many tests seat one person with three CPU players, wait for a certain moment in the match
 * and then measure bounds or look for buttons. Others share a hub between several clients, silence
 * the line, or end a Program and let it come back. ManagerOf gives null without a match, so its
 * result has to be checked or used only once a table is there.
 */
#include "app/online.h"
#include "engine/rects.h"
#include "online/match/windowless.h"
#include "replays/paifu_tv_manager.h"
#include "server/hub/referee.h"
#include "support/log_lines.h"
#include "support/loopback_hub.h"
#include "table/view/game.h"
#include "table/view/hand_row.h"
#include "table/view/reach_info_dialog.h"
#include "table/view/staged_table.h"
#include "ui/dialog.h"
#include "ui/notice_dialog.h"

namespace app {
namespace {

constexpr double Frame = 1 / 30.0;

// Takes the first room of the hub, so it fits tests with a single table and needs a match whose
// referee already exists.
const server::Referee& RefereeOf(TestServer& server) { return *server.real.GetHub().Rooms().front().GetReferee(); }

TEST(OnlineTable, TwoPeoplePlayARankedMatchOverLoopbackAndSeeWhatItMeant) {
    TestServer server;
    LoopbackHub hub(server.real.GetHub());
    const TestFolder folders[2];
    Program upright(folders[0], {.portrait = true, .server = &server}), wide(folders[1], {.server = &server});
    Program* const both[] = {&upright, &wide};
    int hands = 0;
    for (Program* game : both) {
        hub.Connect(game->stage);
        game->current.gameBuilt.Subscribe(game->current, [&](table::Game& built) {
            built.Events().handEnds.Subscribe(built, [&](const table::HandResult&) {
                // The points are compared at the end of each hand, so a client that drifts from
                // the referee is caught in the hand where it happens.
                EXPECT_EQ(built.Match().playerPoint, RefereeOf(server).Points());
                hands++;
            });
        });
        GoToTable(*game);
    }
    for (int frame = 0; !upright.Shows("onlineResult") || !wide.Shows("onlineResult"); frame++) {
        ASSERT_LT(frame * Frame, 3600);
        // At 30 frames a second the hub and the fingers have their turn ten times a second, while
        // the screens move on every frame.
        if (frame % 3 == 0) hub.Settle();
        for (Program* game : both) {
            if (frame % 3 == 0) game->finger.Act();
            game->stage.Step(Frame);
            const online::OnlineGameManager* manager = ManagerOf(*game);
            // Until the match begins there is no manager, which counts as no error.
            ASSERT_FALSE(manager && (manager->IsReconnecting() || !manager->GetShown().onlineErrorText.empty()))
                << game->stage.Shared<online::Session>().log.GetLogText();
        }
    }
    // Both games count each hand: after 4 hands the sum is 8.
    EXPECT_EQ(hands, 2 * RefereeOf(server).StandingOf(0).hands);

    const int rank = RefereeOf(server).StandingOf(wide.current.state.userIndex).rank;
    EXPECT_TRUE(wide.Says(std::to_string(rank) + "位"));
    // The window becomes upright while the result is open, so the way home has to work in the new
    // layout too.
    wide.stage.SetWindowSize(450, 800);
    const auto leave = [](Program& game, std::string_view way) {
        return game.Await([&] {
            if (game.stage.CurrentScene() != SceneName::Game) return true;
            EXPECT_FALSE(game.Shows("bestScore")) << "a first match breaks no record";
            if (!game.finger.Press("閉じる")) game.finger.Press(way);
            return false;
        });
    };
    EXPECT_TRUE(leave(wide, "onlineHome"));
    EXPECT_EQ(wide.store.saveData.roomIdSave.Get(), "");
    EXPECT_FALSE(wide.current.state.OnlineMode());
    EXPECT_TRUE(leave(upright, "replays") && upright.AwaitScene(SceneName::TV));
    EXPECT_EQ(upright.stage.Shared<replays::PaifuTvManager>().TVTabType, replays::TvTabType::online);
}

TEST(OnlineTable, NoWayLeadsFromAFriendsTableToReplaysThatNobodyKeeps) {
    TestServer server;
    const TestFolder folder;
    Program game(folder, {.server = &server});
    GoToTable(game, online::Friends(true, {}, 3));
    // Waiting for the way home first makes sure that the result is there; without it the missing
    // button would prove nothing.
    ASSERT_TRUE(game.Until([&] { return game.Shows("onlineHome"); }));
    EXPECT_FALSE(game.Shows("replays"));
}

TEST(OnlineTable, TheHandFadesOnlyWhileADiscardTakesLong) {
    TestServer server;
    const TestFolder folder;
    Program game(folder, {.server = &server});
    GoToTable(game, online::Friends(true, {}, 3));
    // The hand is asked for first, because ManagerOf gives null until there is a match.
    const auto hasDiscarded = [&] { return game.Hand() && ManagerOf(game)->GetShown().onlineDahaiFilter; };
    const auto shows = [&] { return game.stage.Scene().Get<table::GameTable>()->UserHand().alpha; };
    ASSERT_TRUE(game.Until(hasDiscarded));
    // The first discard is answered in the usual time and must not dim the hand for a single
    // frame. The second meets a silent line: after 0.5 seconds the hand is below 0.6, and 0.1
    // seconds after the line speaks again it is back at 1.
    for (; hasDiscarded(); game.stage.Step()) EXPECT_EQ(shows(), 1);
    ASSERT_TRUE(game.Until(hasDiscarded));
    game.line.silent = true;
    game.Run(0.5);
    EXPECT_LT(shows(), 0.6f);
    game.line.silent = false;
    game.Run(0.1);
    EXPECT_EQ(shows(), 1);
}

TEST(OnlineTable, TheTimeMakesWayForTheWaits) {
    TestServer server;
    const TestFolder folder;
    Program game(folder, {.portrait = true, .server = &server});
    GoToTable(game, online::Friends(true, {}, 3));
    const auto waits = [&] { return game.stage.Scene().All<table::ReachInfoDialog>().front(); };
    ASSERT_TRUE(game.Until([&] { return game.Hand() && waits()->IsActive(); }));
    game.stage.Step();
    ASSERT_TRUE(waits()->IsActive());
    const auto overlap = [&](std::string_view name) {
        engine::Object& scene = game.stage.Scene();
        return Overlap(scene.Need("timeGauge").CanvasBounds(), scene.Need(name).CanvasBounds()).width;
    };
    EXPECT_EQ(overlap("reachInfo"), 0);
    EXPECT_EQ(overlap("reachInfoButton"), 0);
    game.Tap("assistTab");
    EXPECT_EQ(overlap("reachInfo"), 0);
    EXPECT_EQ(overlap("reachInfoButton"), 0);
}

TEST(OnlineTable, TheTimeAndTheAssistsLeaveTheFullestTableToBeSeen) {
    for (const bool portrait : {true, false}) {
        TestServer server;
        const TestFolder folder;
        Program game(folder, {.portrait = portrait, .server = &server});
        GoToTable(game, online::Friends(true, {}, 3));
        const auto view = [&]() -> table::GameTable& { return *game.stage.Scene().Get<table::GameTable>(); };
        ASSERT_TRUE(game.Until([&] { return game.Hand() && table::crowded.due(view()); }));
        table::Props props;
        table::crowded.arrange(view(), props);
        game.Tap("assistTab");
        for (const char* name : {"timeGauge", "drawer"}) {
            const engine::Rect aid = game.stage.Scene().Need(name).CanvasBounds();
            // Probes the aid at every 4 units in both directions, so one of 100 by 40 is tested at
            // 25 by 10 points for a tile behind it.
            for (float x = aid.x; x < aid.Right(); x += 4)
                for (float y = aid.y; y < aid.Bottom(); y += 4)
                    EXPECT_FALSE(view().Boxes().Pick({x, y})) << name << " covers a tile at " << x << ", " << y;
        }
        view().HandLeaves();
    }
}

TEST(OnlineTable, TheCountdownStandsBetweenTheButtonsOfAResult) {
    for (const bool portrait : {true, false}) {
        TestServer server;
        const TestFolder folder;
        Program game(folder, {.portrait = portrait, .server = &server});
        GoToTable(game, online::Friends(true, {}, 3));
        ASSERT_TRUE(game.Until(
            [&] { return game.Shows("resultDialog") && !ManagerOf(game)->GetShown().nextKyokuWaitText.empty(); }));
        game.stage.Step();
        const engine::Rect left = game.stage.Scene().Need("change").CanvasBounds(),
                           right = game.stage.Scene().Need("next").CanvasBounds();
        // Several objects may bear this name, so the active ones are checked: each has to lie
        // strictly between the buttons and start below the upper edge of the left one.
        for (const engine::Object* notice : game.stage.Scene().All<engine::Object>()) {
            if (notice->name != "onlineNotice" || !notice->IsActive()) continue;
            const engine::Rect place = notice->CanvasBounds();
            EXPECT_TRUE(place.x > left.Right() && place.Right() < right.x && place.y > left.y);
        }
    }
}

TEST(OnlineTable, TheCountdownLeavesTheOpenHandToBeSeen) {
    TestServer server;
    const TestFolder folder;
    Program game(folder, {.portrait = true, .server = &server});
    GoToTable(game, online::Friends(true, {}, 3));
    ASSERT_TRUE(game.Until([&] { return game.Hand() && game.Hand()->KyokuEnd(); }));
    ASSERT_TRUE(game.Await([&] { return !ManagerOf(game)->GetShown().nextKyokuWaitText.empty(); }));
    game.stage.Step();
    ASSERT_FALSE(ui::FrontDialog(game.stage.Scene()));
    // Each active notice has to end above the top of each tile; y grows downwards.
    for (const engine::Object* notice : game.stage.Scene().All<engine::Object>())
        for (const table::HandTile* tile : game.stage.Scene().All<table::HandTile>())
            if (notice->name == "onlineNotice" && notice->IsActive())
                EXPECT_LE(notice->CanvasBounds().Bottom(), tile->CanvasBounds().y);
}

TEST(OnlineTable, WhoLooksSomethingUpBetweenTwoHandsSitsAtTheTableForTheNext) {
    TestServer server;
    const TestFolder folder;
    Program game(folder, {.server = &server});
    GoToTable(game, online::Friends(true, {}, 3));
    for (const char* opening : {"help", "settings", "leave"}) {
        ASSERT_TRUE(game.Until([&] { return game.Hand() && game.Hand()->KyokuEnd(); }));
        ASSERT_TRUE(game.Until([&] { return !ui::FrontDialog(game.stage.Scene()); }));
        game.Tap(opening);
        // The page that was opened covers its own button. Nothing here closes it, so the button
        // can be reached again in the next hand only if the page has gone by itself.
        EXPECT_FALSE(sight::FindReachable(game.stage, opening)) << "covered";
        ASSERT_TRUE(game.Await([&] { return game.Hand() && !game.Hand()->KyokuEnd(); }));
        game.Run(0.5);
        EXPECT_TRUE(sight::FindReachable(game.stage, opening));
    }
}

TEST(OnlineTable, WhoReadsTheHelpIsToldOnceOfEachTurnThatNoAidPlays) {
    TestServer server;
    const TestFolder folder;
    Program game(folder, {.server = &server});
    GoToTable(game, online::Friends(true, {}, 3));
    int told = 0;
    game.stage.Shared<ui::NoticeDialog>().shown.Subscribe(
        game.current, [&](std::string_view text) { told += text == "あなたの番です"; });
    const auto user = [&] { return game.stage.Scene().Get<table::GameTable>()->Controls().User(); };
    // Waiting for an offered Reach makes sure the help is opened in the user's own turn, which
    // must bring no notice.
    ASSERT_TRUE(game.Until([&] { return game.Hand() && user()->Offered(rules::NakiType::Reach); }));
    game.Run(1);
    game.Tap("help");
    user()->SetDahai(table::EagerHead{*user()}.DaHai());  // the hand is ready then
    // Counts the notices from now to the user's next discard, so a call covers one turn.
    const auto toldInATurn = [&] {
        const int before = told;
        const std::size_t discards = user()->Kawa().size();
        EXPECT_TRUE(game.Await([&] { return user()->Kawa().size() > discards; }));
        return told - before;
    };
    EXPECT_EQ(toldInATurn(), 0) << "who opens it in the own turn knows";
    // The aid is off, on and off again. With it off the expected count is 1, with it on 0, and the
    // last round shows that switching it off brings the notice back.
    for (const bool aid : {false, true, false}) {
        if (aid != user()->AutoTsumogiri()) user()->AutoTsumogiriChange();
        ASSERT_EQ(user()->AutoTsumogiri(), aid);
        EXPECT_EQ(toldInATurn(), !aid);
    }
}

TEST(OnlineTable, ThatTheMatchIsLostIsToldOverAnOpenHelp) {
    const LogLines errorsAreExpected;
    const TestFolder folder;
    Program game(folder);
    GoToTable(game, online::Friends(true, {}, 3));
    ASSERT_TRUE(game.Until([&] { return game.Hand(); }));
    game.Tap("help");
    game.line.silent = true;
    ASSERT_TRUE(game.Await([&] { return !ManagerOf(game)->GetShown().onlineErrorText.empty(); }));
    game.Run(0.5);
    // It is not enough that the dialog exists: its frame must be reachable, which it is not while
    // the help lies over it.
    EXPECT_TRUE(std::ranges::any_of(game.stage.Scene().All<ui::Dialog>(), [](ui::Dialog* dialog) {
        return dialog->Title().text == "対局の中断" && sight::Reach(dialog->Frame());
    }));
}

// With which eager people end the first hand with two winners.
int DiceForTwoWinners() {
    // Plays the first hand with one dice value after another, starting at 89, and returns the
    // first that yields two winners; the search has no upper end.
    for (int dice = 89;; dice++) {
        online::TableFor table(4, data::FriendGameSettingData(), online::GameMode::TofuMode, dice);
        // Empty until the hand has ended, which keeps an unfinished hand apart from one that ends
        // with 0 winners.
        std::optional<std::size_t> winners;
        table.Seat(0).handEnded = [&](const table::HandResult& result) { winners = result.winners.size(); };
        table.SitDown();
        EXPECT_TRUE(table.Until([&] { return winners.has_value(); }, 3600));
        if (winners == 2) return dice;
    }
}

TEST(OnlineTable, WhoOnlyReadsSeesBothWinnersAndThePointsBeforeTheNextHand) {
    online::Parlour<online::Windowless> others(DiceForTwoWinners());
    const TestFolder folder;
    const auto likeAGuest = [](engine::Stage& stage) { stage.random = engine::Random(1); };
    Program game(folder, {.server = &others.server, .prepare = likeAGuest});
    // The game is stepped from the guests' loop, so others.Run and others.Until move all four
    // players on together.
    others.eachFrame = [&] { game.stage.Step(others.frame); };
    GoToTable(game, online::Friends(true));
    for (int guest = 0; guest < 3; guest++) {
        others.Run(0.5);
        others.Arrive().Join(online::Friends(false));
    }
    others.Run(0.5);
    for (online::Windowless& guest : others.guests) guest.SitDown();
    const auto ended = [&] { return game.Hand() && game.Hand()->KyokuEnd(); };
    // The comma expression presses on and gives false, so the finger plays until the hand has
    // ended and then keeps still, leaving the results to pass by themselves.
    ASSERT_TRUE(others.Until([&] { return ended() || (game.finger.Act(), false); }, 3600));
    std::vector<std::string> told, seen;
    for (const auto& win : game.Hand()->Result().winners) told.push_back(win.winner->playerName);
    ASSERT_EQ(told.size(), 2u);
    told.push_back("points");

    std::map<std::string, double> seconds;
    others.Until([&] {
        const engine::Object* result = game.stage.Scene().Find("resultDialog");
        if (!result && !game.Shows("pointChange")) return !ended();
        const std::string now = result ? result->Need<engine::Text>("winPlayerName").text : "points";
        // Takes note only of changes, so a winner shown for 100 frames is one entry; the list must
        // then equal the winners in order, followed by the points. The time of each is summed and
        // has to exceed 2 seconds.
        if (seen.empty() || seen.back() != now) seen.push_back(now);
        seconds[now] += others.frame;
        return !ended();
    });
    EXPECT_EQ(seen, told);
    for (const auto& [what, shown] : seconds) EXPECT_GT(shown, 2) << what;
}

TEST(OnlineTable, WhoLeavesOrIsKilledComesBackWithinFiveSeconds) {
    for (const bool killed : {true, false}) {
        TestServer server;
        const TestFolder folder;
        std::optional<Program> game(std::in_place, folder, Launch{.server = &server});
        GoToTable(*game, online::Friends(true, {}, 3));
        ASSERT_TRUE(game->Until([&] { return game->Hand() && game->Hand()->User().Kawa().size() == 8; }));
        if (killed) {
            game->killed = true;
            game.emplace(folder, Launch{.server = &server});
        } else {
            game->stage.Scene().Get<table::Game>()->Home();
            EXPECT_TRUE(game->AwaitWords("対局はこのまま続きます"));
            game->Tap("席を離れる");
            ASSERT_TRUE(game->AwaitTitle());
        }
        EXPECT_NE(game->store.saveData.roomIdSave.Get(), "");
        // The return is to find a match in progress, so the hand must not have ended in the
        // meantime.
        ASSERT_FALSE(RefereeOf(server).HandOver());

        GoToTable(*game, {.comeback = true});
        const double start = game->stage.clock.Real();
        ASSERT_TRUE(game->Await([&] { return game->Hand() && !ManagerOf(*game)->IsReconnecting(); }));
        EXPECT_LT(game->stage.clock.Real() - start, 5);
        // At least the 8 discards made before have to be on the table again; more may have been
        // added during the absence.
        EXPECT_GE(game->Hand()->User().Kawa().size(), 8u);
        ASSERT_TRUE(game->Until([&] { return game->Hand()->KyokuEnd(); }));
        EXPECT_EQ(game->current.state.playerPoint, RefereeOf(server).Points());
    }
}

}  // namespace
}  // namespace app
