#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>

#include "engine/boxes.h"
#include "engine/painter.h"
#include "engine/stage.h"
#include "table/view/result_dialog.h"
#include "table/view/text_effect.h"
#include "table/view/written_win.h"
#include "ui/main_manager.h"

// Effects over a full table at 800 x 450 and double density. "slowest" is the worst frame in milliseconds; it also makes
// the pictures that are seen for the first time.
namespace {

using namespace engine;
using namespace table;

void Play(benchmark::State& state, const char* word, const char* hand, double seconds) {
    WrittenWin win(hand);
    Stage stage(std::make_unique<Preferences>(), Random(1));
    stage.SetWindowSize(1600, 900);
    ui::SaveDataOf(stage.Scene()).gameEffect = 1;
    stage.Scene().Add<Image>("cloth", Place{}, "tables/1");
    auto& boxes = stage.Scene().Add<BoxTable>("table", Place{}, Camera{}, Camera{{0, -4.6f, 12}, {}, 1265, {400, 185}});
    for (int i = 0; i < 150; i++)
        boxes.Add<Box>("", BoxLook{.face = "tiles/m1", .back = "tiles/back"}, Point3{-2.2f + 0.3f * float(i % 15), -1.9f + 0.4f * float(i / 15), 0});
    auto& layer = stage.Scene().Add<Object>("effects", Place{});
    Painter painter;
    double slowest = 0;
    const auto frame = [&] {
        const auto from = std::chrono::steady_clock::now();
        stage.Update(1 / 60.0);
        painter.Begin(1600, 900, stage.CanvasSize());
        stage.Draw(painter);
        painter.End();
        stage.Finish();
        return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - from).count();
    };
    frame();
    double until = 0;
    for (auto _ : state) {
        if (stage.clock.Real() >= until) {
            until = stage.clock.Real() + seconds;
            if (word)
                TextEffectController::Execute(layer, word, *win.result.winners[0].winner, nullptr, [] {});
            else
                layer.Add<ResultDialog>(*win.hand, win.result, win.result.winners[0], [] {});
        }
        slowest = std::max(slowest, frame());
    }
    state.counters["slowest"] = slowest;
}

constexpr const char* small = "234567m345p678s2s tsumo=2s";
void ACall(benchmark::State& state) { Play(state, "pon", small, 1); }
void ARiichi(benchmark::State& state) { Play(state, "reach", small, 1.1); }
void AWin(benchmark::State& state) { Play(state, "tsumo", small, 1.1); }
void AYakuman(benchmark::State& state) { Play(state, "tsumo", "119m19p19s123456z tsumo=7z", 3); }
void AResult(benchmark::State& state) { Play(state, nullptr, small, 100); }

BENCHMARK(ACall)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->Iterations(180);
BENCHMARK(ARiichi)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->Iterations(198);
BENCHMARK(AWin)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->Iterations(198);
BENCHMARK(AYakuman)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->Iterations(360);
BENCHMARK(AResult)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->Iterations(240);

}  // namespace
