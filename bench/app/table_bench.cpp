#include <benchmark/benchmark.h>

#include <algorithm>
#include <vector>

#include "app/finger.h"
#include "app/scenes.h"
#include "data/store.h"
#include "engine/painter.h"
#include "support/folder.h"
#include "support/frames.h"
#include "support/thread_time.h"
#include "ui/main_manager.h"

// A running match as players see it, at double density, against the strongest computer players: every frame with its
// thinking, its drawing, its saving and the touches. Sixty frames a second leave 16.7 ms for each.
namespace {

// While it is as dark as that, nobody sees that the next frame comes late.
bool IsCovered(engine::Stage& stage) {
    const engine::Object* cover = stage.Lasting().Find("sceneCover");
    return cover && cover->alpha > 0.5f;
}

void RunningMatch(benchmark::State& state) {
    const bool portrait = state.range(0);
    const TestFolder folder;
    engine::Stage stage(engine::OpenPreferences(folder / "saved").preferences, engine::Random(1));
    const int width = portrait ? 900 : 1600, height = 2500 - width;
    stage.SetWindowSize(width, height);
    app::AddScenes(stage);
    data::Settings& settings = stage.Shared<ui::MainManager>().Store().settings;
    using enum rules::SettingType;
    for (const auto player : {Player1_CPULevel, Player2_CPULevel, Player3_CPULevel}) settings.SetKey(player, 2);
    app::Finger finger(stage);
    finger.click = [&stage](engine::Point at) { stage.Click(at); };  // no frame may pass unmeasured
    engine::Painter painter;
    std::vector<double> frames, covered;
    stage.Finish();  // as before the first frame of the game
    for (auto _ : state) {
        const double from = Milliseconds();
        if (!finger.Press("play") && !finger.Press("again")) finger.Act();
        const bool wasCovered = IsCovered(stage);
        StepAndPaint(stage, painter, width, height);
        (wasCovered ? covered : frames).push_back(Milliseconds() - from);
    }
    std::ranges::sort(frames);
    const auto share = [&](double part) { return frames[std::size_t(part * double(frames.size() - 1))]; };
    state.counters["median"] = share(0.5);
    state.counters["99th"] = share(0.99);
    state.counters["slowest"] = share(1);
    state.counters["covered"] = covered.empty() ? 0 : std::ranges::max(covered);
    state.counters["late"] = double(frames.end() - std::ranges::upper_bound(frames, 1000 / 60.0));
}

BENCHMARK(RunningMatch)->Arg(0)->Arg(1)->ArgName("portrait")->Unit(benchmark::kMillisecond)->Iterations(60 * 180);

}  // namespace
