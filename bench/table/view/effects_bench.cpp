#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>
#include <thread>

#include "engine/painter.h"
#include "support/frames.h"
#include "table/view/written_win.h"
#include "ui/main_manager.h"

// Effects over a table in the middle of a hand, 800 x 450 at double density. "slowest" is the worst frame in
// milliseconds, "late" how many took longer than 16.
namespace {

using namespace engine;
using namespace table;

void Play(benchmark::State& state, const char* word, const char* hand, double seconds) {
    ShownWin shown(hand);
    Stage& stage = shown.stage;
    stage.SetWindowSize(1600, 900);
    ui::SaveDataOf(stage.Scene()).gameEffect = 1;
    Painter painter;
    auto next = std::chrono::steady_clock::now();
    const auto frame = [&] {
        // At the pace of the game: other threads make pictures ahead.
        next += std::chrono::microseconds(16667);
        std::this_thread::sleep_until(next);
        const auto from = std::chrono::steady_clock::now();
        StepAndPaint(stage, painter, 1600, 900);
        return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - from).count();
    };
    for (int i = 0; i < 120; i++) frame();  // the hand has begun
    double slowest = 0, until = 0;
    int late = 0;
    for (auto _ : state) {
        if (stage.clock.Real() >= until) {
            until = stage.clock.Real() + seconds;
            if (word)
                shown.table.ShowWord(word, *shown.win.result.winners[0].winner, nullptr, [] {});
            else
                shown.table.HandEnds(shown.win.result, [] {});
        }
        const double took = frame();
        slowest = std::max(slowest, took);
        late += took > 16;
    }
    state.counters["slowest"] = slowest;
    state.counters["late"] = late;
}

constexpr const char* small = "234567m345p678s2s tsumo=2s";
void ACall(benchmark::State& state) { Play(state, "pon", small, 1); }
void ARiichi(benchmark::State& state) { Play(state, "reach", small, 1.1); }
void AWin(benchmark::State& state) { Play(state, "tsumo", small, 1.1); }
void AYakuman(benchmark::State& state) { Play(state, "tsumo", "119m19p19s123456z tsumo=7z", 4.8); }
void AResult(benchmark::State& state) { Play(state, nullptr, small, 100); }

BENCHMARK(ACall)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->Iterations(180);
BENCHMARK(ARiichi)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->Iterations(198);
BENCHMARK(AWin)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->Iterations(198);
BENCHMARK(AYakuman)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->Iterations(288);
BENCHMARK(AResult)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->Iterations(240);

}  // namespace
