/*
 * Plays a match at the online table up to the moments when it shows its filters, dialogs and
 * results, and looks at them. AtTable seats the player and hands back the running program; the
 * ways to a screen below start from it and go on as the hand goes on. The switches of game.line
 * are turned on to reach or hold a state, and back off where the match has to continue. The list
 * at the end registers the rows while static objects are set up, before a test runs.
 */
#include "app/online.h"
#include "app/pass_visit.h"
#include "screens/screens.h"

namespace screens {
namespace {

using app::ManagerOf;
using app::Program;

// A ranked table with a second person, who never comes.
Program& AtTable(Visit& visit) {
    // The program belongs to the visit, so the reference returned here stays good for the whole
    // row.
    Program& game = visit.Game();
    game.store.saveData.userName = "あらしのすずめ";
    online::Guest other(game.server, "", "となりのひと");
    other.Join();
    // The guest has a stage of its own that nobody else steps, so its joining gets these ten
    // frames here. The guest itself is gone when this function returns.
    for (int frame = 0; frame < 10; frame++) other.stage.Step();
    app::GoToTable(game);
    // Callers use ManagerOf(game) without a check, so the table has to be there before they get
    // the program.
    EXPECT_TRUE(game.Await([&] { return ManagerOf(game); }));
    return game;
}

void UntilOwnTurn(Program& game) {
    // Hand() can still be null in the first frames, so it is tested before its user is asked. Four
    // entries in Kawa put the look well into the hand, and only then is the gauge waited for.
    EXPECT_TRUE(game.Until([&] { return game.Hand() && game.Hand()->User().Kawa().size() >= 4; }));
    EXPECT_TRUE(game.Await([&] { return ManagerOf(game)->Gauge().Active(); }));
}

void Hand(Visit& visit) {
    app::GivePaidTrack(visit.Game());
    Program& game = AtTable(visit);
    EXPECT_TRUE(game.Until([&] { return game.stage.Scene().Find("analysis"); }));
    visit.Look("charts");
    // Silent lasts just for the look at the waiting state; left on, it would also cover the wait
    // for the own turn.
    game.line.silent = true;
    visit.Look("waiting");
    game.line.silent = false;
    UntilOwnTurn(game);
    visit.Look("gauge");
    game.Run(4);
    visit.Look("hurry");
    EXPECT_TRUE(game.Until([&] { return ManagerOf(game)->GetShown().onlineDahaiFilter; }));
    game.line.silent = true;
    game.Run(0.5);
    visit.Look("underway");
    game.line.silent = false;
    EXPECT_TRUE(game.Until([&] { return game.Hand()->KyokuEnd(); }));
    game.Run(5);
    visit.Look("countdown");
    EXPECT_TRUE(game.Until([&] { return ManagerOf(game)->GetShown().onlineKyokuEndFilter; }));
    visit.Look("next");
}

void Trouble(Visit& visit) {
    Program& game = AtTable(visit);
    UntilOwnTurn(game);
    game.line.down = true;
    // Answers MobileData for whatever address it is asked about, so the row doesn't depend on the
    // network of the machine.
    game.stage.Shared<online::Room>().reachability = [](const std::string&) {
        return online::NetworkReachability::MobileData;
    };
    game.Run(8);
    visit.Look("reconnecting");
    // The line has to be up again before the reconnect dialog is waited for. It goes silent after
    // that look, and the wait then ends at the first error text that isn't empty.
    game.line.down = false;
    EXPECT_TRUE(game.Await([&] { return ManagerOf(game)->GetShown().onlineReconnectDialog; }));
    visit.Look(game.stage, "banner", 0);
    game.line.silent = true;
    EXPECT_TRUE(game.Await([&] { return !ManagerOf(game)->GetShown().onlineErrorText.empty(); }));
    visit.Look("error");
}

void Result(Visit& visit) {
    Program& game = AtTable(visit);
    // Saved before the result comes in, so the diary already holds 20800 for this mode and type.
    game.store.diary.SaveMaxTensu(data::GameMode::FreeGame, data::MahjongType::Tompu, 20800);
    ASSERT_TRUE(game.Await([&] { return game.Hand(); }));
    const wire::ResultResponse result{"128450$600$1532$32$290$302$12$10$9$10$1$42000$A$$300$200$400", 0, true, {}};
    // The result is put on the line as a hub message, which spares the row playing a whole match.
    // It needs a hand in progress, hence the assertion above, which leaves the row if there is
    // none.
    game.line.Inject(wire::HubMessage(wire::IRoomHubReceiver::OnResultId, result));
    for (int i = 0; i < 3; i++) game.stage.Shared<online::Session>().log.AddWifiDisconnectCount();
    EXPECT_TRUE(game.Until([&] { return game.Says("通信が不安定です"); }));
    visit.Look("wifi");
    game.Tap("閉じる");
    EXPECT_TRUE(game.AwaitShown("onlineResult"));
    visit.Look(game.stage, "", 2);
    // The tap comes before the look: it closes the dialog already looked at, and the name belongs
    // to the one that follows. The first tap closes the result and brings up "grade".
    for (const char* shown : {"grade", "bonus", "best", "settlement"}) {
        game.Tap("閉じる");
        visit.Look(shown);
    }
    game.Tap("不具合報告");
    game.Tap("送信");
    // The newline in front makes sure the entry starts a line of its own in the reports the server
    // kept.
    EXPECT_NE(game.server.Run({"reports"}).find("\nOnlineGameManager.Client.UserIndex : "), std::string::npos);
}

const List list{{"online_table", Hand}, {"online_trouble", Trouble}, {"online_result", Result}};

}  // namespace
}  // namespace screens
