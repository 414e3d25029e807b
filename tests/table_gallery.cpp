// Saves what a hand's drama looks like, in several moments and both layouts:
//     table_gallery FOLDER [NAME]
#include <cstdio>
#include <filesystem>
#include <functional>
#include <string>
#include <vector>

#include "engine/painter.h"
#include "engine/stage.h"
#include "table/view/film.h"
#include "table/view/result_dialog.h"
#include "table/view/text_effect.h"
#include "table/view/written_win.h"
#include "ui/back_ground.h"
#include "ui/main_manager.h"

namespace {

using namespace engine;
using namespace table;

struct Shot {
    std::string name;
    std::function<std::shared_ptr<void>(Object& scene)> build;  // what it returns lives as long as the picture
    std::vector<double> moments;
};

Shot Result(const char* name, const char* text, const char* dora, const char* ura, std::vector<double> moments, bool fu = false) {
    return {name, [=](Object& scene) {
                auto win = std::make_shared<WrittenWin>(text, dora, ura);
                auto& dialog = scene.Add<ResultDialog>(*win->hand, win->result, win->result.winners[0], [] {});
                if (fu) dialog.ChengeInfo();
                return win;
            }, std::move(moments)};
}

Shot Word(const char* name, const char* word, int position, const char* hand, std::vector<double> moments) {
    return {name, [=](Object& scene) {
                auto win = std::make_shared<WrittenWin>(hand, "1m", "", position);
                ui::SaveDataOf(scene).gameEffect = 1;
                const Point tile = scene.GetStage().IsPortrait() ? Point{180, 230} : Point{330, 100};
                TextEffectController::Execute(scene, word, *win->result.winners[0].winner, std::string_view(word) == "ron" ? &tile : nullptr, [] {});
                return win;
            }, std::move(moments)};
}

constexpr const char* small = "234567m345p678s2s ron=2s";
const Shot shots[] = {
    Word("word_pon", "pon", 1, small, {0.1, 0.3}),
    Word("word_reach", "reach", 0, small, {0.08, 0.16, 0.25, 0.4, 0.7}),
    Word("word_ron", "ron", 2, small, {0.06, 0.14, 0.2, 0.28, 0.4, 0.7}),
    Word("word_ippatsu", "tsumo", 3, "234567m345p678s2s tsumo=2s riichi ippatsu", {0.28, 0.6}),
    Word("word_baiman", "ron", 1, "123456789m1122p ron=2p riichi ippatsu dora=9p9p9p", {0.28, 0.6}),
    Word("word_yakuman", "tsumo", 0, "119m19p19s123456z tsumo=7z", {0.3, 0.9, 1.2, 1.4, 1.55, 1.8, 2.4}),
    Result("eleven", "99m77z [5555z] [6666z] [1111m] ron=9m riichi ippatsu last dora=9m8m7z8m2p ura=8m7z4p1z4z seat=E", "9m8m7z8m2p", "8m7z4p1z4z", {0.5, 1.5, 9}),
    Result("plain", "234067m345p678s2s ron=2s", "3p", "", {9}),
    Result("mangan", "234067m34p678s22s ron=0p riichi", "3p", "3m", {1.2, 2.2, 9}),
    Result("fu", "99m77z [5555z] [6666z] (111+1m) ron=9m", "9m7z", "", {9}, true),
    Result("called", "3455m (678m) (222+2p) (7777s) ron=5m", "1m", "", {9}),
    Result("kokushi", "119m19p19s123456z tsumo=7z", "1m", "", {9}),
    Result("double", "111222333444z5z tsumo=5z seat=E WYakuman_Daisushi=1 WYakuman_SuankoTanki=1", "1m", "", {2, 3.5}),
};

void Save(const Shot& shot, const std::string& folder, bool portrait) {
    const int width = portrait ? 900 : 1600, height = portrait ? 1600 : 900;
    std::shared_ptr<void> kept;
    Stage stage(std::make_unique<Preferences>(), Random(1));
    stage.SetWindowSize(width, height);
    stage.Scene().Add<ui::BackGround>();
    kept = shot.build(stage.Scene());
    Painter painter;
    for (const double moment : shot.moments) {
        while (stage.clock.Real() < moment) stage.Step();
        painter.Begin(width, height, stage.CanvasSize());
        stage.Draw(painter);
        painter.End();
        char name[100];
        std::snprintf(name, sizeof name, "/%s_%c_%.2f.png", shot.name.c_str(), portrait ? 'p' : 'l', moment);
        painter.Frame().SavePng(folder + name);
    }
}

}  // namespace

int main(int count, char** arguments) {
    const std::string folder = count > 1 ? arguments[1] : ".", wanted = count > 2 ? arguments[2] : "";
    std::filesystem::create_directories(folder);
    for (const Shot& shot : shots)
        if (shot.name.starts_with(wanted))
            for (const bool portrait : {true, false}) Save(shot, folder, portrait);
}
