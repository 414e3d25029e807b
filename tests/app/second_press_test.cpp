#include "engine/second_press.h"

#include "app/shop_visit.h"
#include "app/tournament_visit.h"
#include "economy/tickets/ticket_dialogs.h"
#include "wire/icons.h"

namespace app {
namespace {

void Press(Program& game, engine::SecondPress& guard, engine::Point at, double pace) {
    if (!guard.Strays(game.stage, at)) game.stage.PointerDown(at);
    game.Run(0.1);
    guard.Released(game.stage);
    game.stage.PointerUp(at);
    game.Run(pace - 0.1);
}

// Whoever presses once more at one spot has not seen what the first press has brought there.
TEST(PressedOnceMore, SpendsNothing) {
    const struct {
        void (*go)(Program&);
        const char *button, *beneath;
        float down;  // where it is pressed, from its upper edge
        std::string_view path;
    } cases[] = {
        {[](Program& game) { TapAll(game, {"shop", "iconShop"}); }, "icon7", "受け取る", 0.95f,
         api::Icon::BuyIcon.path},
        {[](Program& game) {
             Give(game, RewardType::TicketPiece, 60);
             TapAll(game, {"shop", "ticketShop", "closeShop"});
             economy::ShowTicketDialog(game.stage.Scene(), 5, 0);
         },
         "チケットに交換", "convertHanchan", 0.5f, api::TVGetsureiKai::ConvertTicket.path},
        {[](Program& game) {
             VisitTournament(game);
             game.Tap("プレイ回数");
         },
         "閉じる", "tofuPlay", 0.5f, TournamentPost.path},
    };
    for (const auto& [go, button, beneath, down, path] : cases) {
        SCOPED_TRACE(button);
        const TestFolder folder;
        Program game(folder, true);
        go(game);
        game.Run(0.5);
        const engine::Rect area = sight::FindReachable(game.stage, button)->CanvasBounds();
        const engine::Point at = area.Corner() + engine::Point{area.width / 2, area.height * down};
        engine::SecondPress guard;
        for (const bool first : {true, false}) {
            const engine::Object* danger = sight::FindReachable(game.stage, beneath);
            EXPECT_EQ(!first, danger && danger == game.stage.TouchableAt(at)) << "these presses try nothing";
            Press(game, guard, at, 0.8);
        }
        EXPECT_TRUE(game.AwaitReplies());
        EXPECT_TRUE(game.server.Sent(api::Call<>{path}).empty());
    }
}

TEST(PressedOnceMore, SwitchesNoRuleOfTheSettings) {
    for (const auto& [presses, pace] : {std::pair(2, 0.8), {3, 0.4}}) {  // of three, one meets the cover between scenes
        const TestFolder folder;
        Program game(folder, true);
        const engine::Point at = game.stage.Scene().Need("settings").CanvasCentre();
        engine::SecondPress guard;
        for (int press = 0; press < presses; press++) Press(game, guard, at, pace);
        EXPECT_EQ(game.stage.TouchableAt(at)->name, "Kuitan") << "these presses try nothing";
        EXPECT_FALSE(game.stage.preferences->Has("SettingKuitan")) << pace;
    }
}

TEST(PressedOnceMore, CostsNoPressOfAPractisedPlayer) {
    for (const bool portrait : {false, true}) {
        const TestFolder folder;
        Program game(folder, Launch{.portrait = portrait,
                                    .prepare = [](engine::Stage& stage) { stage.random = engine::Random(1); }});
        game.store.settings.SetKey(rules::SettingType::BattleType, 0);
        game.Tap("play");
        engine::SecondPress guard;
        double ready = 0;
        int lost = 0, melds = 0;
        game.finger.click = [&](engine::Point at) {
            if (game.stage.clock.Uptime() < ready) return;
            ready = game.stage.clock.Uptime() + 0.5;
            melds += game.stage.TouchableAt(at)->name == "mentsuDecide";
            const bool strays = guard.Strays(game.stage, at);
            lost += strays;
            if (!strays) game.stage.PointerDown(at);
            game.Run(0.1);
            guard.Released(game.stage);
            game.stage.PointerUp(at);
        };
        ASSERT_TRUE(game.Until([&] { return game.Shows("toTitle"); }));
        EXPECT_EQ(lost, 0);
        EXPECT_GT(melds, 0) << "another match should be tried";
    }
}

}  // namespace
}  // namespace app
