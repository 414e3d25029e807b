/*
 * Looks at the five tabs of the settings under the names 1 to 5, then at the question before a
 * reset. That is cancelled, so the tab reopened for the list of values still has its settings.
 */
#include "screens/screens.h"

namespace screens {
namespace {

const List list{
    {"settings",
     [](Visit& visit) {
         app::Program& game = visit.Game();
         game.Tap("settings");
         int number = 0;
         for (const char* tab : {"ルール", "対戦相手", "役", "表示", "音と画面"}) {
             game.Tap(tab);
             visit.Look(std::to_string(++number));
         }
         game.Tap("初期設定に戻す");
         game.Run(1);
         visit.Look("reset");
         game.Tap("キャンセル");
         game.Tap("ルール");
         game.Tap("DefaultHavePoint");
         visit.Look("values");
     }},
};

}  // namespace
}  // namespace screens
