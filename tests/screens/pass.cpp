/*
 * Visits the pass at several stages of a season: untouched, half way, complete, ended and ranked.
 * A row first changes what the server will answer or what the player owns, and then calls
 * VisitPass, so a later change within a row needs another visit before it can be looked at.
 * Dialogs that would take much play to reach are opened directly on the scene. Taps build on what
 * the previous ones left open, so their order matters.
 */
#include "app/pass_visit.h"
#include "economy/pass/offers.h"
#include "economy/pass/reward_dialogs.h"
#include "screens/screens.h"
#include "support/rivals.h"
#include "wire/rewards.h"

namespace screens {
namespace {

using namespace std::chrono_literals;
using namespace app;

// Its player has not been given the paid track yet.
Program& Unpaid(Visit& visit) {
    // Turned off before the row visits the pass; rows that want the paid track later give it
    // themselves.
    visit.Game().server.real.options.freePass = false;
    return visit.Game();
}

// The first levels have been taken.
void HalfWay(Program& game) {
    GivePassPoints(game, 390);
    Amend(game.server, api::BattlePass::GetSeasonData, [](wire::BattlePassJson& pass) {
        // Marks free rewards up to level 3 as taken by adding their ids to the list of fetched
        // ones. A free reward of level 3 is added, while a free one of level 4 and a paid one of
        // level 2 stay open.
        for (const auto& reward : pass.battlePassRewardList)
            if (reward.get_level <= 3 && !reward.paid) pass.battlePassGetRewardList.push_back({reward.id});
    });
}

const List list{
    {"pass_empty",
     [](Visit& visit) {
         Program& game = Unpaid(visit);
         // Both flags are cleared before the first visit, since this row looks at the help first
         // and at the chart last.
         game.store.saveData.battlePassHelp = false;
         game.store.saveData.isShowBattlePassChartHelp = false;
         Amend(game.server, api::Online::GetOnline,
               [](wire::OnlineJson& season) { season.battlePassGetRates = {{wire::BattlePassRateGetType::Join, 0}}; });
         VisitPass(game);
         visit.Look("help");
         game.Tap("閉じる");
         visit.Look("track");
         game.Tap("ランキング");
         visit.Look("no_ranking");
         VisitPass(game);
         visit.Look("chart");
     }},
    {"pass_half",
     [](Visit& visit) {
         Program& game = Unpaid(visit);
         HalfWay(game);
         Amend(game.server, api::Online::GetOnline, [](wire::OnlineJson& season) {
             // The whole list is replaced, so Winning at 120 is the only rate left in this season.
             season.battlePassGetRates = {{wire::BattlePassRateGetType::Winning, 120}};
             season.sale_battlepass = {1, "開幕セール", "最初の1週間だけ", 0, wire::product::BattlePassSale, 3h};
         });
         VisitPass(game);
         // Settles for 0.1 instead of the usual 0.6, to see the gain early on; CloseDialogs then
         // clears the way to the pass.
         visit.Look(game.stage, "gain", 0.1);
         CloseDialogs(game);
         game.Tap("pass");
         visit.Look("track");
         game.Tap("passOffer");
         visit.Look("offer");
         game.Tap("close");
         game.Tap(RewardAt(game, 6, 1));
         visit.Look("ticket");
         // Closes from the top down: the ticket's dialog first, then the track that was opened
         // before it.
         for (const char* step : {"閉じる", "close"}) game.Tap(step);
         game.Run(1);
         visit.Look("home");
     }},
    {"pass_complete",
     [](Visit& visit) {
         Program& game = Unpaid(visit);
         GivePassPoints(game, 2200);
         VisitPass(game);
         game.Tap("pass");
         visit.Look("locked");
         game.Tap("閉じる");
         game.Tap(RewardAt(game, 30, 2));
         visit.Look("title");
         game.Tap("閉じる");
         // Brings the end of the track into view by moving the dialog's scroll views as far as
         // they go.
         for (auto* view : game.stage.Scene().Need("passDialog").All<engine::ScrollView>())
             view->ScrollTo(view->Most());
         visit.Look("end");

         // The looks above were without the paid track. Points and track are given together here,
         // and the visit after them shows both.
         GivePassPoints(game, 300);
         GivePaidTrack(game);
         VisitPass(game);
         visit.Look("home");
         game.Tap("pass");
         visit.Look("paid");

         // Puts the server 20 days ahead while the program keeps running; the next visit is the
         // first to meet the later date. What is shown has to be taken and closed in each round,
         // or the next look would find the same dialog.
         game.server.ahead = std::chrono::days(20);
         VisitPass(game);
         for (const char* what : {"left", "bonus"}) {
             visit.Look(what);
             game.Tap("受け取る");
             game.Tap("閉じる");
         }
         game.Tap("close");
         game.Run(2);
         visit.Look("continue");
         GivePaidTrack(game);
         VisitPass(game);
         visit.Look("continued");
     }},
    {"pass_offers",
     [](Visit& visit) {
         Program& game = Unpaid(visit);
         VisitPass(game);
         // The two volumes fit the factor of 1.2 handed to the first dialog: 30 * 1.2 = 36.
         // Changing one of the three means changing the others.
         const economy::PassReward points{.item_type = 6, .item_volume = 30}, more{.item_type = 6, .item_volume = 36};
         // The answer of the dialog goes to an empty callback, so the multiplied reward is opened
         // by hand below.
         economy::OpenPointRewardMovieDialog(game.stage.Scene(), points, 1.2f, [](bool) {});
         visit.Look("video");
         game.Tap("そのまま受け取る");
         economy::OpenBattlePassRewardDialog(game.stage.Scene(), 30, more, {});
         visit.Look("multiplied");
         game.Tap("閉じる");
         economy::OpenBattlePassInduction(game.stage.Scene(), {});
         visit.Look("prompt");
         for (const char* step : {"あとで", "ショップ"}) game.Tap(step);
         // The panel may lie outside the visible part of the shop, so it is scrolled to before the
         // look.
         sight::ScrollTo(game.stage.Scene().Need("passPanel"));
         visit.Look("shop");
     }},
    {"pass_ranking",
     [](Visit& visit) {
         Program& game = visit.Game();
         GivePaidTrack(game);
         AddRival(game.server, server::League::Tonpu, {.player = 1, .games = 2, .tensu = 55}, "すずめ");
         // Gives ten rivals figures that run against each other, so that rankings by different
         // figures differ: i = 2 has 222222 tensu and 12 top, i = 11 has 1222221 and 3. Where i
         // divides by 3, at 3, 6 and 9, the rival gets the long name instead of a numbered one.
         for (int i = 2; i < 12; i++)
             AddRival(game.server, server::League::Tonpu,
                      {.games = 30,
                       .tensu = 111111 * i,
                       .top = 14 - i,
                       .second = i % 4,
                       .hands = 150,
                       .hoju = 9 + i % 6,
                       .maxWinning = i % 5},
                      i % 3 ? "雀士" + std::to_string(i) : "嵐山之雀右衛門十世丸");
         VisitPass(game);
         for (const char* step : {"pass", "ランキング"}) game.Tap(step);
         visit.Look("firsts");
         game.Tap("守備");
         visit.Look("list");
         // Changed in the session's own data and not on the server, before the tap on last month's
         // tab, which is then looked at without a ranking.
         game.stage.Shared<online::Session>().OnlineJsonData->TofuData.eventId = 74;
         game.Tap("先月");
         visit.Look("none");
     }},
};

}  // namespace
}  // namespace screens
