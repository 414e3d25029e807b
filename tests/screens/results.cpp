/*
 * Shows the dialogs at the end of a hand or match on a table built from a written hand. Result and
 * End only make rows; the ShownWin is created when a row is walked, so each walk has its own
 * table. The looks go to the stage of that table, and the visit's program is never started.
 */
#include "screens/screens.h"
#include "table/view/overtake.h"
#include "table/view/point_change.h"
#include "table/view/result_dialog.h"
#include "table/view/settlement_dialog.h"
#include "table/view/written_win.h"

namespace screens {
namespace {

using namespace table;

// The row keeps the bare pointers and uses them when it is walked, long after this call, so pass
// literals.
Screen Result(const char* name, const char* hand, const char* dora, const char* ura = "") {
    return {name, [=](Visit& visit) {
                ShownWin shown(hand, dora, ura);
                const HandResult& result = shown.win.result;
                auto& dialog =
                    shown.table.Dialogs().Add<ResultDialog>(*shown.win.hand, result, result.winners[0], [] {});
                visit.Look(shown.stage, "", 5);
                // Turns the dialog that is already open to its other view, so one row gives two
                // looks.
                dialog.ChengeInfo();
                visit.Look(shown.stage, "fu");
            }};
}

// Takes a plain function pointer, so the lambdas in the list below can't capture anything.
Screen End(const char* name, void (*show)(GameTable&, const HandResult&)) {
    return {name, [=](Visit& visit) {
                ShownWin shown("234567m345p678s2s ron=2s", "1m", "", 3);
                // The match is ended before show runs, so the dialogs find a finished one.
                shown.win.EndMatch(3);
                show(shown.table, shown.win.result);
                visit.Look(shown.stage, "", 2);
            }};
}

const List list{
    Result("result_most_yaku",
           "99m77z [5555z] [6666z] [1111m] ron=9m riichi ippatsu last dora=9m8m7z8m2p ura=8m7z4p1z4z seat=E",
           "9m8m7z8m2p", "8m7z4p1z4z"),
    Result("result_most_fu", "111m7z [1111s] [5555z] (999+9p) tsumo=7z", "9m7z"),
    Result("result_small", "234067m345p678s2s ron=2s", "3p"),
    Result("result_three", "234067p34567s11s tsumo=8s riichi seat=S Sanma=1", "3p", "3s"),
    Result("result_yakuman", "111222333444z5z tsumo=5z seat=E WYakuman_Daisushi=1 WYakuman_SuankoTanki=1", "1m"),
    End("point_change", [](GameTable& table, const HandResult& result) { ShowPointChange(table, result, [] {}); }),
    End("settlement", [](GameTable& table, const HandResult& result) { ShowSettlement(table, result); }),
    End("overtake", [](GameTable& table, const HandResult&) { ShowGyakutenInfo(table); }),
};

}  // namespace
}  // namespace screens
