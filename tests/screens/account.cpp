/*
 * Lists the screens of the account settings: changing the name, handing the account over to
 * another device, and deleting it. Each entry pairs a name with a function that brings the game
 * into one state, by taps or by calling the client and controllers directly, and may hand stages
 * on the way to visit.Look under labels of their own. AtPanel is the common way in for those that
 * begin at the panel.
 */
#include "app/account/backup.h"
#include "screens/screens.h"
#include "ui/shell.h"

namespace screens {
namespace {

// Taps its way to the account panel and then, if given, on to one more entry; a null way stops at
// the panel. The name is stored first, so the panel opens with it.
app::Program& AtPanel(Visit& visit, const char* way = nullptr) {
    app::Program& game = visit.Game();
    game.store.saveData.userName = "嵐を呼ぶ雀士の中の雀";
    for (const char* step : {"settings", "account", way})
        if (step) game.Tap(step);
    return game;
}

const List list{
    {"account", [](Visit& visit) { AtPanel(visit); }},
    {"account_name",
     [](Visit& visit) {
         app::Program& game = AtPanel(visit, "名前を変更");
         visit.Look();
         game.Tap("決定");
         visit.Look("changed");
     }},
    {"account_rename",
     [](Visit& visit) {
         visit.Game().stage.Shared<ui::Shell>().openNameDialog({.requestRename = true});
         visit.Look();
         visit.Game().Tap("決定");
         visit.Look("refused");
     }},
    {"account_unknown",
     [](Visit& visit) {
         // Sends the failure straight to the client's listeners, so no login has to be refused by
         // a server.
         visit.Game().stage.Shared<net::Client>().failed.Send(api::User::NewLogin.path, wire::UnknownPlayer);
         visit.Game().AwaitWords("アカウントが見つかりません");
     }},
    {"account_code", [](Visit& visit) { AtPanel(visit, "引き継ぎコードを発行"); }},
    {"account_transfer",
     [](Visit& visit) {
         app::Program& game = AtPanel(visit, "引き継ぎコードを入力");
         visit.Look();
         // Declared before the tap that sends the request, and in scope until the end of the
         // function.
         const ExpectedError refused("refused");
         game.server.Refuse(api::Device::ExecuteDeviceChange);
         for (const char* field : {"ID", "パスワード"}) game.Type(field, "2021344735");
         game.Tap("引き継ぐ");
         visit.Look("failed");
     }},
    {"account_transferred",
     [](Visit& visit) {
         app::Program& game = visit.Game();
         auto& controller = game.stage.Shared<app::DeviceChengeController>();
         // The order counts: the save is sent and answered, then the player gets a row in
         // waiting_restores, and only then does the controller ask for the restore.
         controller.RecordSaveServer();
         game.AwaitReplies();
         game.OnServer(
             [](server::Call& call) { call.database.Run("INSERT INTO waiting_restores VALUES(?)", call.player); });
         controller.GetUserRestore();
         game.AwaitWords("データを引き継ぎました");
     }},
    {"account_delete",
     [](Visit& visit) {
         app::Program& game = AtPanel(visit, "アカウントを削除");
         game.Run(1);  // a red button waits until its question has been read
         visit.Look("asks");
         game.Tap("削除する");
         game.Tap("閉じる");
         visit.Look("pending");
         game.server.real.Start(game.server.Now());
         // Set before the scene loads, so that it finds this fixed path.
         game.stage.Shared<ui::MainManager>().dataFolder = "/home/suzume/.local/share/ranjaku";
         game.stage.Load(ui::SceneName::AccountRemove);
         visit.Look("done");
     }},
};

}  // namespace
}  // namespace screens
