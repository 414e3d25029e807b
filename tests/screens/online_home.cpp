/*
 * Lists the screens of the online home: first arrival, free and paid games, closed games,
 * matchmaking, rooms for friends and the gate that keeps a player out. An entry first amends the
 * server's replies, the saved data or the home's plugs, then enters through VisitHome or the
 * online button, and taps on from there. The order matters, since the home is built from what it
 * finds on entering.
 */
#include "app/online_visit.h"
#include "online/home/gate.h"
#include "online/home/home.h"
#include "screens/screens.h"

namespace screens {
namespace {

using namespace std::chrono_literals;
using app::Amend;
using app::Program;
using app::VisitHome;

// Ten full-width characters, for the places where a name has least room.
constexpr const char* LongestName = "嵐山之雀右衛門十世丸";

// One game type paid with a multiplier, one with free plays, one for beginners; and every extra at once.
void Veteran(wire::OnlineJson& season) {
    // Works on the season's reply in place, before the home sees it. Fields not named here keep
    // what the server gave them.
    season.coin = 1'234'567;
    season.TofuData.rate = 2143;
    season.TofuData.grade = 9;
    season.TofuData.dailyTicket = 0;
    season.TofuData.kyoku = 30;
    season.TofuData.pt = 12;
    season.HanchanData.rate = 1688;
    season.HanchanData.grade = 6;
    season.HanchanData.pt = 2;
    season.magnificationEvent = {1, 50h};
    season.mstMagnications = {{0, 100, 100, 50, 20, 0, 100}, {0, 1500, 3000, 120, 40, 0, 150}};
    // The ticket is optional and has to be created before its end time can be set.
    season.timeTicket.emplace().rpUpEndTime = 2h;
    season.TofuData.mstRoomDtoList.push_back({.id = 1, .active = 0, .name = "特上卓"});
}

// Must run before the home is entered: the offers are made by a subscriber that gets the home when
// it is set up.
void OfferEverything(Program& game) {
    auto& plugs = game.stage.Shared<online::HomePlugs>();
    // Limited to one game type, so games with and without the privilege stand side by side.
    plugs.isVip = [](data::GameType type) { return type == data::GameType::Hanchan; };
    plugs.vipBattlePassPointUpRate = [] { return 20; };
    plugs.eventInitialize.Subscribe(plugs, [](online::Home& home) {
        home.Offer(online::Home::Challenges, [] {}).attention = true;
        home.Offer(online::Home::Event, [] {}).note = "3日";
        home.Offer(online::Home::PiggyBank, [] {});
        home.Offer(online::Home::Shop, [] {}).note = "SALE";
    });
    // The session's user data is written through a pointer on the next line, so the replies must
    // be in by then.
    game.AwaitReplies();
    game.stage.Shared<online::Session>().OnlineUserJson->onlinePlayData = {{}, {48h, 7}};
}

const List list{
    {"home_newcomer",
     [](Visit& visit) {
         Program& game = visit.Game();
         // Removed before the home is entered, so that the newcomer is asked for an icon after the
         // name.
         game.stage.preferences->Delete("IconFreeSave");
         game.AwaitReplies();
         game.Tap("online");
         visit.Look("name");
         game.Type("name", LongestName);
         game.Tap("決定");
         visit.Look("icon");
         game.Tap("icon3");
         visit.Look("present");
         game.Tap("受け取る");
         app::AwaitHome(game);
         visit.Look(game.stage, "arrived", 0.1);
     }},
    {"home_free", [](Visit& visit) { VisitHome(visit.Game()); }},
    {"home_paid",
     [](Visit& visit) {
         Program& game = visit.Game();
         Amend(game.server, api::Online::GetOnline, Veteran);
         OfferEverything(game);
         VisitHome(game);
         game.store.saveData.magnificationHelp.Set(4);
         game.Tap("multiplier");
         visit.Look();
         // Searched for below its game type, because a room button of the same name may belong to
         // another type.
         game.finger.Touch(game.stage.Scene().Need("東風戦").Find("room"));
         visit.Look("rooms");
     }},
    {"home_closed",
     [](Visit& visit) {
         Amend(visit.Game().server, api::Online::GetOnline, [](wire::OnlineJson& season) {
             // Two game types are closed in different ways: one has an event id of zero, the other
             // no rooms left.
             season.HanchanData.eventId = 0;
             season.HanchanSanmaData.mstRoomDtoList.clear();
         });
         VisitHome(visit.Game(), LongestName);
         visit.Look();
         // Swaps the sides of the window while the home is open: portrait becomes 800 by 450 and
         // landscape 450 by 800, so the layout has to turn without being entered again.
         visit.Game().stage.SetWindowSize(visit.portrait ? 800 : 450, visit.portrait ? 450 : 800);
         visit.Look("turned");
     }},
    {"home_match_gone",
     [](Visit& visit) {
         Program& game = visit.Game();
         game.AwaitReplies();
         // An id of a room that the server does not have. The name is saved too, as a player
         // without one would be asked for it first.
         game.store.saveData.roomIdSave = "gone";
         game.store.saveData.userName = "すずめ";
         game.Tap("online");
         EXPECT_TRUE(game.AwaitWords("再開できません"));
     }},
    {"home_help",
     [](Visit& visit) {
         Program& game = visit.Game();
         VisitHome(game);
         game.finger.Touch(game.stage.Scene().Need("東風戦").Find("grade"));
         visit.Look("grades");
         game.Tap("close");
         game.Tap("help");
         for (const char* page : {"1", "2", "3", "4"}) {
             visit.Look(page);
             game.Tap("nextPage");
         }
     }},
    {"home_matching",
     [](Visit& visit) {
         Program& game = visit.Game();
         VisitHome(game, LongestName);
         game.Tap("play0");
         visit.Look("waits");
         game.AwaitWords("対戦相手が揃いました");
         visit.Look("full");
     }},
    {"home_waiting_game",
     [](Visit& visit) {
         Program& game = visit.Game();
         VisitHome(game);
         game.Tap("play2");
         game.Tap("ルール");
         visit.Look("rules");
         game.Tap("close");
         game.Tap("CPU戦で待つ");
         visit.Look("start");
         // Gives the game against the computer time to reach the table before the opponents are
         // found.
         game.Run(4);
         visit.Look("table");
         game.AwaitWords("対戦相手が揃いました");
         visit.Look("found");
     }},
    {"home_friends",
     [](Visit& visit) {
         Program& game = visit.Game();
         VisitHome(game);
         game.Tap("友達対局");
         game.Tap("カスタム");
         visit.Look("create");
         game.Tap("ルールを設定する");
         visit.Look("rules");
         game.Tap("close");
         game.Tap("部屋に入る");
         // Asks for a room that nobody has made, to bring up the refusal awaited next.
         app::NameRoom(game, LongestName, LongestName);
         game.AwaitWords("部屋がありません");
         visit.Look("join");
         game.Tap("部屋を作る");
         game.Tap("三麻戦");
         game.Tap("ルールを見る");
         visit.Look("rules_in_force");
         game.Tap("close");
         game.Tap("2人");
         game.Tap("decide");
         visit.Look("room");
     }},
    {"home_gate",
     [](Visit& visit) {
         Program& game = visit.Game();
         game.AwaitReplies();
         // Amended after the first replies and before the tap, so the gate meets a penalty of 3600
         // seconds, an hour.
         Amend(game.server, api::Online::GetManagerList, [](wire::ManagerJson& list) { list.punishmentSec = 3600; });
         game.Tap("online");
         visit.Look("punishment");
         game.Tap("閉じる");
         // The ban is opened directly, without a reply from the server.
         online::OpenBanWarning(game.stage.Scene(), online::BanType::Online);
         visit.Look("ban");
     }},
};

}  // namespace
}  // namespace screens
