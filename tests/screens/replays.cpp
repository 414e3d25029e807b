/*
 * Goes through the tabs of the replay lists when they are empty, full or refused by the server.
 * LookAtTabs is a row in itself and also the first part of tv_full, which goes on from the last
 * tab to a running replay.
 */
#include "replays/full_lists.h"
#include "screens/screens.h"
#include "support/log_lines.h"

namespace screens {
namespace {

void LookAtTabs(Visit& visit) {
    app::Program& game = visit.Game();
    // Held in a variable so that it lasts until the online tab, the last one, has been looked at.
    const OnlineOpen open(game.store.features);
    game.Tap("replays");
    for (const auto& [tab, name] : {std::pair{"役", "yaku"}, {"高得点", "value"}, {"オンライン", "online"}}) {
        game.Tap(tab);
        visit.Look(name);
    }
}

const List list{
    {"tv_empty", LookAtTabs},
    {"tv_full",
     [](Visit& visit) {
         app::Program& game = visit.Game();
         ScriptFullLists(game.server, 33);
         // Marks three entries as watched before the lists are opened.
         for (const char* watched : {"picupview20", "picupview21", "picupview22"})
             game.store.preferences.SetInt(watched, 1);
         LookAtTabs(visit);
         game.Tap("tvRow");
         visit.Look("confirmation");
         game.Tap("再生する");
         game.Run(5);
         game.Tap("tehaiOpen");
         visit.Look("replay");
     }},
    {"tv_failed",
     [](Visit& visit) {
         // Outlives the refused request. The row makes no look of its own, so Walk looks at the
         // screen it ends with.
         const LogLines failure;
         visit.Game().server.Refuse(api::TVPicup::GetPaifuPicUp);
         visit.Game().Tap("replays");
         visit.Game().Run(1);
     }},
};

}  // namespace
}  // namespace screens
