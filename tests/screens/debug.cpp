/*
 * Walks through the developer tools, from the title to a table and its tool panel. It plays a game
 * of its own, so that game's stage is passed to each Look.
 */
#include "app/developer.h"
#include "screens/screens.h"

namespace screens {
namespace {

const List list{
    {"debug",
     [](Visit& visit) {
         // Declared before the game, so it is destroyed after it.
         const TestFolder folder;
         app::Program game(folder, app::Developer(visit.portrait));
         game.Tap("debug");
         visit.Look(game.stage, "title");
         game.Tap("close");
         SitDown(game);
         visit.Look(game.stage, "folded");
         game.Tap("tool");
         visit.Look(game.stage, "deal");
         game.Tap("進行");
         visit.Look(game.stage, "play");
         game.Tap("解析");
         game.Tap("実行");
         visit.Look(game.stage, "analyses");
         game.Tap("進行");
         game.Tap("daiuchi");
         game.Tap("close");
         visit.Look(game.stage, "substitute", 0);
     }},
};

}  // namespace
}  // namespace screens
