// Saves what a hand's drama and the user's aids look like over a table, upright and wide:
//     table_gallery FOLDER [NAME [SECONDS]]
// Only what begins with that name; with SECONDS a picture each so often, to judge the motion.
#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <functional>
#include <string>
#include <vector>

#include "engine/painter.h"
#include "engine/stage.h"
#include "support/frames.h"
#include "table/view/analysis_frame.h"
#include "table/view/assist_panel.h"
#include "table/view/overtake.h"
#include "table/view/point_change.h"
#include "table/view/result_dialog.h"
#include "table/view/settlement_dialog.h"
#include "table/view/written_win.h"
#include "ui/main_manager.h"
#include "usage.h"

namespace {

using namespace engine;
using namespace table;

struct Shot {
    std::string name, hand, dora = "1m", ura;
    int position = 0;
    std::vector<double> moments;
    std::function<void(GameTable&, WrittenWin&)> show;
};

Shot Result(const char* name, const char* hand, const char* dora, const char* ura, std::vector<double> moments,
            bool fu = false) {
    return {name, hand, dora, ura, 0, std::move(moments), [=](GameTable& table, WrittenWin& win) {
                auto& dialog = table.GetObject().Need("dialogs").Add<ResultDialog>(*win.hand, win.result,
                                                                                   win.result.winners[0], [] {});
                if (fu) dialog.ChengeInfo();
            }};
}

Shot Word(const char* name, const char* word, int position, const char* hand, std::vector<double> moments) {
    return {name, hand, "1m", "", position, std::move(moments), [=](GameTable& table, WrittenWin& win) {
                const bool ron = std::string_view(word) == "ron";
                PlayerBase& other = *win.hand->DefaultSortPlayer()[std::size_t(position + 2) % 4];
                table.ShowWord(word, *win.result.winners[0].winner, ron ? other.Kawa().back().hai : nullptr, [] {});
            }};
}

Shot Waits(const char* name, const char* hand, bool assist = false) {
    return {name, hand, "3p", "", 0, {0.4}, [=](GameTable& table, WrittenWin& win) {
                auto& user = static_cast<Player&>(win.hand->User());
                StagedSeat{user}.lastShanten = 0;
                table.Controls().ReachInfoButton(true);
                table.Controls().OpenReachInfo(user.tsumo);
                if (user.tsumo) table.SelectMark(user.tsumo->id);
                if (!assist) return;
                user.AutoAgariChange();
                table.GetObject().Need<AssistPanel>("assist").Change();
            }};
}

Shot Charts() {
    return {"charts", "234567m34p678s22s tsumo=5p", "1m", "", 0, {1}, [](GameTable& table, WrittenWin& win) {
                const PlayStyle::Values all{5, 5, 5, 5, 5}, some{3, 4, 2, 5, 1};
                table.HandStarts(*win.hand);  // they come before the deal
                ShowAnalysis(table.GetObject().Need("effects"), win.hand->AllPlayer(),
                             {{.now = some, .before = all},
                              {.now = all, .before = some},
                              {.now = some, .gamesToGo = 12},
                              {.locked = true}},
                             [] {});
            }};
}

Shot End(const char* name, void (*show)(GameTable&, WrittenWin&), std::vector<double> moments, std::size_t first = 3) {
    return {name, "234567m345p678s2s ron=2s", "1m", "", 3, std::move(moments), [=](GameTable& table, WrittenWin& win) {
                win.EndMatch(first);
                show(table, win);
            }};
}

constexpr const char* small = "234567m345p678s2s ron=2s";
const Shot shots[] = {
    Word("word_pon", "pon", 1, small, {0.1, 0.3}),
    Word("word_chi", "chi", 0, small, {0.3}),
    Word("word_reach", "reach", 0, small, {0.06, 0.14, 0.25, 0.4, 0.8}),
    Word("word_ron", "ron", 2, small, {0.1, 0.2, 0.28, 0.6}),
    Word("word_ippatsu", "tsumo", 3, "234567m345p678s2s tsumo=2s riichi ippatsu", {0.4, 0.9}),
    Word("word_baiman", "ron", 1, "123456789m1122p ron=2p riichi ippatsu dora=9p9p9p", {0.3, 0.5, 1.2}),
    Word("word_yakuman", "tsumo", 0, "119m19p19s123456z tsumo=7z", {0.3, 1, 1.9, 2.4, 2.8, 3.3, 4.1}),
    Word("word_greatest", "ron", 1, "111222333444z5z ron=5z seat=E WYakuman_Daisushi=1 WYakuman_SuankoTanki=1", {4.2}),
    Word("word_counted", "tsumo", 2, "2233445566778s tsumo=8s riichi ippatsu dora=1s1s1s", {3}),
    Word("word_draw", "tx_kyuusyukyuuhai", 0, small, {0.3}),
    Result("eleven", "99m77z [5555z] [6666z] [1111m] ron=9m riichi ippatsu last dora=9m8m7z8m2p ura=8m7z4p1z4z seat=E",
           "9m8m7z8m2p", "8m7z4p1z4z", {0.5, 1.5, 9}),
    Result("plain", "234067m345p678s2s ron=2s", "3p", "", {9}),
    Result("mangan", "234067m34p678s22s ron=0p riichi", "3p", "3m", {1.2, 2.2, 5}),
    Result("fu", "111m7z [1111s] [5555z] (999+9p) tsumo=7z", "9m7z", "", {9}, true),
    Result("called", "3455m (678m) (222+2p) (7777s) ron=5m", "1m", "", {9}),
    Result("kokushi", "119m19p19s123456z tsumo=7z", "1m", "", {9}),
    Result("double", "111222333444z5z tsumo=5z seat=E WYakuman_Daisushi=1 WYakuman_SuankoTanki=1", "1m", "", {2, 3.5}),
    Waits("waits", "234567m34p678s22s tsumo=5p", true),
    Waits("waits_many", "19m19p19s1234567z tsumo=7z discarded=1m"),
    Charts(),
    End("points", [](GameTable& table, WrittenWin& win) { ShowPointChange(table, win.result, [] {}); }, {0.5, 2}),
    End("settlement", [](GameTable& table, WrittenWin& win) { ShowSettlement(table, win.result); }, {0.3, 2}),
    End(
        "first", [](GameTable& table, WrittenWin& win) { ShowSettlement(table, win.result); }, {0.5, 3}, 0),
    End("overtake", [](GameTable& table, WrittenWin&) { ShowGyakutenInfo(table); }, {1}),
};

void Save(const Shot& shot, const std::string& folder, double every, bool portrait) {
    const int width = portrait ? 900 : 1600, height = portrait ? 1600 : 900;
    ShownWin shown(shot.hand, shot.dora, shot.ura, shot.position);
    Stage& stage = shown.stage;
    stage.SetWindowSize(width, height);
    ui::SaveDataOf(stage.Scene()).gameEffect = 1;
    shown.Wait(0.5);
    const double begin = stage.clock.Real();
    shot.show(shown.table, shown.win);
    std::vector<double> moments = shot.moments;
    if (every > 0) {
        const double last = std::min(6.0, moments.back() + 0.3);
        moments.clear();
        for (double moment = 0; moment < last; moment += every) moments.push_back(moment);
    }
    Painter painter;
    for (const double moment : moments) {
        while (stage.clock.Real() < begin + moment) stage.Step();
        Paint(stage, painter, width, height);
        char name[100];
        std::snprintf(name, sizeof name, "/%s_%c_%.2f.png", shot.name.c_str(), portrait ? 'p' : 'l', moment);
        painter.Frame().SavePng(folder + name);
    }
}

}  // namespace

int main(int count, char** arguments) {
    CheckUsage(count, arguments, 1, "table_gallery FOLDER [NAME [SECONDS]]    saves pictures there");
    const std::string folder = arguments[1], wanted = count > 2 ? arguments[2] : "";
    std::filesystem::create_directories(folder);
    for (const Shot& shot : shots)
        if (shot.name.starts_with(wanted))
            for (const bool portrait : {true, false})
                Save(shot, folder, count > 3 ? std::atof(arguments[3]) : 0, portrait);
}
