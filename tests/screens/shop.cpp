/*
 * Visits the shop and what leads to it, as a player with large holdings: packs, looks, offers,
 * membership and rewards. MakeRich sets up the player, and Walk then plays a table of taps,
 * looking after those that carry a name. Rows with offers run on a program of their own from
 * WithOffers, so they hand its stage to the looks instead of using the visit's. The steps of a row
 * depend on each other, as a dialog left open would be in the way of the next tap.
 */
#include "app/shop_visit.h"
#include "economy/membership/vip_dialog.h"
#include "economy/reward_view.h"
#include "economy/shop/piggy_bank.h"
#include "economy/tickets/ticket_dialogs.h"
#include "net/configuration.h"
#include "online/match/result_plugs.h"
#include "screens/screens.h"
#include "wire/hub_records.h"

namespace screens {
namespace {

using namespace app;
using enum RewardType;

// With the longest name and numbers.
void MakeRich(Program& game) {
    game.store.saveData.userName = "あらしのすずめです";
    // Coins get 99,000,000 and the other kinds 999,000.
    for (const RewardType type : {Coin, TicketPiece, Ticket, HanchanTicket, IconPoint, DegreePoint})
        Give(game, type, type == Coin ? 99'000'000 : 999'000);
    // The title is loaded again after the gifts, so it is built with the new name and numbers.
    game.stage.Load(SceneName::Title);
    game.Run(1);
    game.AwaitTitle();
}

using Steps = std::initializer_list<std::pair<const char*, const char*>>;  // a button, and the name of what it shows

// Takes the program besides the visit, because it may not be the visit's own. An empty second part
// is a null pointer and means a tap without a look.
void Walk(Visit& visit, Program& game, Steps steps) {
    for (const auto& [button, shown] : steps) {
        game.Tap(button);
        if (shown) visit.Look(game.stage, shown);
    }
}

void Plain(Visit& visit) {
    MakeRich(visit.Game());
    Walk(
        visit, visit.Game(),
        {{"shop", "coins"}, {"ticketShop", "tickets"}, {"欠片を交換する", "convert"}, {"convertHanchan", "converted"}});
}

void Looks(Visit& visit) {
    MakeRich(visit.Game());
    // The order tells a story: the present is taken before the icons are looked at, and an icon is
    // bought before the locked ones are tried.
    Walk(visit, visit.Game(),
         {{"shop", {}},
          {"iconShop", "present"},
          {"icon4", {}},
          {"受け取る", "icons"},
          {"icon8", "confirm"},
          {"購入", "bought"},
          {"閉じる", {}},
          {"チャレンジ", "locked"},
          {"icon11", "lock"},
          {"閉じる", {}},
          {"スペシャル", "special"},
          {"所持", "none"},
          {"degreeShop", "titles"},
          {"degree3", "title_lock"}});
}

void Settlement(Visit& visit) {
    WithOffers all(visit.portrait);
    Program& game = all.game;
    MakeRich(game);
    game.store.settings.SetKey(rules::SettingType::BattleType, 0);
    game.Tap("play");
    // Closes whatever else is in front until the ticket dialog shows. The "&& false" keeps a
    // successful press from ending the wait. Without the dialog the row stops here, since the taps
    // below need it.
    ASSERT_TRUE(game.Until([&] { return game.Shows("ticketDialog") || (game.finger.Press("close") && false); }));
    visit.Look(game.stage, "reward");
    Walk(visit, game, {{"takeReward", "icon"}, {"videoIcon", "check"}});
}

void Offers(Visit& visit) {
    WithOffers all(visit.portrait, [](engine::Stage& stage) {
        // With the saved mark deleted, the guidance is what the first look finds.
        stage.preferences->Delete("ShopGuidanceSave");
        stage.Shared<net::Configuration>().offerWall = {
            .host = "wall.test", .coinSite = "1,2,k", .ticketSite = "1,2,k"};
    });
    Program& game = all.game;
    visit.Look(game.stage, "guidance");
    // Comes after the look at the guidance, because it loads the title anew.
    MakeRich(game);
    visit.Look(game.stage, "title");
    VisitHome(game);
    visit.Look(game.stage, "sale");
    Walk(visit, game,
         {{"閉じる", "home"},
          {"ショップ", "coins"},
          {"pack1", "not_sold"},
          {"閉じる", {}},
          {"piggyBankRow", "piggy"},
          {"閉じる", {}},
          {"vip0", "no_member"},
          {"プライバシーポリシー", "privacy"},
          {"閉じる", {}},
          {"閉じる", "members"},
          {"ticketShop", "tickets"},
          {"offerWall", "wall"},
          {"閉じる", {}},
          {"closeShop", {}}});
    engine::Object& scene = game.stage.Scene();
    // Goes from 900 to 1000 with a maximum of 1000, so the bank ends up exactly full.
    economy::AnimatePiggyBank(scene, {.coin = 1000, .prev_coin = 900, .max = 1000});
    visit.Look(game.stage, "piggy_full", 2);
    game.Tap("閉じる");
    wire::CoinJson bonus{.todayBonus = wire::LoginBonusDto{1, 50}, .loginCount = 1};
    // Day 1 is worth 50 and day 7 is worth 350. Today's bonus above is day 1 with 50 and has to
    // agree with the first entry.
    for (int day = 1; day <= 7; day++) bonus.loginBonusList.push_back({day, 50 * day});
    game.stage.Shared<online::ResultPlugs>().loginBonus(scene, bonus);
    visit.Look(game.stage, "daily_offer");
    Walk(visit, game, {{"動画視聴で報酬2倍！", "daily_video"}});
}

void Members(Visit& visit) {
    Program& game = visit.Game();
    // Told to the server before MakeRich loads the title again and before the home is visited.
    for (const char* type : {"0", "0", "0", "1"}) game.server.Run({"member", "1", type});
    MakeRich(game);
    VisitHome(game);
    visit.Look(game.stage, "renewal", 1);
    Walk(visit, game, {{"閉じる", "bonus"}, {"閉じる", {}}, {"ショップ", {}}, {"vip0", "member"}, {"閉じる", {}}});
    // Opened directly on the scene, after the last step above has closed the member's dialog.
    economy::OpenVipInductionDialog(game.stage.Scene(),
                                    {economy::InductionType::Vip, {}, data::GameType::SanmaHanchan});
    visit.Look("prompt");
}

const List list{{"shop_packs", Plain},
                {"shop_looks", Looks},
                {"shop_match", Settlement},
                {"shop_offers", Offers},
                {"shop_members", Members},
                {"shop_rewards", [](Visit& visit) {
                     // Leaves the rewards open without a look, so Walk looks at them when the row
                     // ends.
                     economy::ShowRewards(
                         visit.Game().stage.Scene(), "報酬獲得！",
                         {{Coin, 99'999'999}, {Degree, 24}, {RPUpTimeTicket, 3600}, {HanchanTicket, 3}})
                         .AddCloseButton();
                 }}};

}  // namespace
}  // namespace screens
