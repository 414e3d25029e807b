#include "screens/screens.h"
#include "table/view/staged_table.h"

namespace screens {
namespace {

Screen Moment(const char* name, const table::Staging& staging) {
    return {std::string("table_") + name, [&staging](Visit& visit) {
                app::Program& game = visit.Game();
                game.Tap("play");
                const auto view = [&] { return game.stage.Scene().Get<table::GameTable>(); };
                ASSERT_TRUE(game.Until([&] {
                    game.finger.Press("again");
                    return game.Hand() && staging.due(*view());
                }));
                table::Props props;
                staging.arrange(*view(), props);
                visit.Look(game.stage, "", 1.2);
                view()->HandLeaves();  // before the props
            }};
}

const List list{
    Moment("crowded", table::crowded),
    Moment("three_riichi", table::threeRiichi),
    Moment("win_on_offer", table::winOnOffer),
    Moment("waits", table::waits),
    Moment("chooser", table::chooser),
    Moment("open_hands", table::openHands),
    {"table_calls_tucked",
     [](Visit& visit) {
         app::Program& game = visit.Game();
         game.Tap("play");
         ASSERT_TRUE(game.Until([&] { return game.Shows("hiddonButton") && !game.Hand()->User().furo.empty(); }));
         game.Tap("hiddonButton");
     }},
    {"table_assists",
     [](Visit& visit) {
         visit.Game().Tap("play");
         visit.Game().Run(2);
         visit.Game().Tap("assistTab");
         visit.Look();
         visit.Game().Tap("nakiSkip");
         visit.Game().Tap("assistTab");
         visit.Look("on");
     }},
    {"table_home",
     [](Visit& visit) {
         visit.Game().Tap("play");
         visit.Game().Run(2);
         visit.Game().Tap("leave");
     }},
};

}  // namespace
}  // namespace screens
