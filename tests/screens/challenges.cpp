/*
 * Lists the screens of the daily and weekly challenges, the login bonus and the payout table. The
 * challenge screens prepare server and save data first and enter the home afterwards; the bonus
 * and the table are opened directly by the economy functions.
 */
#include "app/challenges.h"

#include "economy/bonus/login_bonus.h"
#include "economy/bonus/payout_table.h"
#include "screens/screens.h"
#include "wire/online_result.h"

namespace screens {
namespace {

using namespace app;
using namespace std::chrono_literals;

// The saved challenges must be in place before VisitHome. Each entry begins with an id from the
// lists held here, such as 2 for the daily or 101 and 114 for the weekly ones.
void VisitWith(Program& game, const char* daily, const char* weekly) {
    HoldChallenges(game, {2, 19, 29}, {101, 114, 123});
    game.store.saveData.dailyChallengeData = daily;
    game.store.saveData.weeklyChallengeData = weekly;
    VisitHome(game);
}

const List list{
    {"challenges_begun",
     [](Visit& visit) {
         Program& game = visit.Game();
         VisitWith(game, "2%1%1", "101%4%4$114%1%4");
         game.Tap("チャレンジ");
         visit.Look("daily");
         game.Tap("変更");
         visit.Look("change");
         game.Tap("キャンセル");
         game.Tap("ウィークリー");
         visit.Look("weekly");
     }},
    {"challenges_cleared",
     [](Visit& visit) {
         Program& game = visit.Game();
         Amend(game.server, api::Online::GetOnline, [](auto& season) { season.timeTicket.emplace().rpUpEndTime = 1h; });
         // Holding this call keeps the game in its waiting state long enough to look at it; Mend
         // lets it go on to the result.
         game.server.Hold(api::DailyChallenge::ClearWeekly);
         VisitWith(game, "", "101%7%7$114%2%7$123%1%7");
         game.Run(0.4);
         visit.Look(game.stage, "waiting", 0);
         game.server.Mend(api::DailyChallenge::ClearWeekly);
         game.AwaitShown("clearResult");
         visit.Look("reward");
         AwaitChallenges(game);
         visit.Look("all");
     }},
    {"login_bonus",
     [](Visit& visit) {
         // Ends in "=" because the ending of each case is joined to it. That ending starts by
         // repeating one of the seven entries, such as 4%100.
         const std::string days = "1%50,2%50,3%100,4%100,5%150,6%150,7%300=";
         for (const auto& [what, rest] :
              {std::pair{"first", "1%50=1=1550=0"}, {"member", "4%100=4=99999999=100"}, {"last", "7%300=7=2400=0"}}) {
             economy::ShowLoginBonus(visit.Game().stage.Scene(), wire::ReadCoinJson(days + rest));
             visit.Look(what);
         }
     }},
    {"payout_table",
     [](Visit& visit) {
         VisitHome(visit.Game());
         economy::OpenPayoutTable(visit.Game().stage.Scene(), data::GameType::Tonpu);
     }},
};

}  // namespace
}  // namespace screens
