#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>
#include <vector>

#include "engine/painter.h"
#include "engine/stage.h"
#include "engine/widgets.h"
#include "records/plug.h"
#include "support/frames.h"
#include "ui/main_manager.h"
#include "ui/scenes.h"

// A diary of five thousand entries, at double density.
namespace {

struct LongDiary {
    explicit LongDiary(bool portrait) : width(portrait ? 900 : 1600), height(2500 - width) {
        stage.SetWindowSize(width, height);
        records::Plug(stage);
        data::Store& store = stage.Shared<ui::MainManager>().Store();
        for (int i = 0; i < 5000; i++)
            store.diary.Save({.type = data::DiaryType::MaxTensu,
                              .category = data::DiaryCategory(2 + i % 5),
                              .insertDatetime = store.now() + std::chrono::hours(7 * i),
                              .gameMode = data::GameMode::FreeGame,
                              .value = 100 * i});
        // As at the title: the fonts are loaded.
        stage.Load(ui::SceneName::Record);
        Frame();
        Frame();
    }
    // In milliseconds of the wall clock: several threads draw.
    double Frame() {
        const auto from = std::chrono::steady_clock::now();
        StepAndPaint(stage, painter, width, height);
        return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - from).count();
    }
    // The frame that builds it and the one that shows it.
    double Open() {
        stage.Load(ui::SceneName::Diary);
        return Frame() + Frame();
    }

    int width, height;
    engine::Stage stage;
    engine::Painter painter;
};

void DiaryOpens(benchmark::State& state) {
    for (auto _ : state) state.SetIterationTime(LongDiary(state.range(0)).Open() / 1000);
}

// As fast as a flick: a new entry comes in every fourth frame.
void DiaryScrolls(benchmark::State& state) {
    LongDiary diary(state.range(0));
    diary.Open();
    engine::ScrollView& list = *diary.stage.Scene().All<engine::ScrollView>().at(0);
    std::vector<double> frames;
    for (auto _ : state) {
        list.ScrollTo(list.Position() + engine::Point{0, 21});
        frames.push_back(diary.Frame());
    }
    std::ranges::sort(frames);
    state.counters["median"] = frames[frames.size() / 2];
    state.counters["99th"] = frames[frames.size() * 99 / 100];
}

BENCHMARK(DiaryOpens)
    ->Arg(0)
    ->Arg(1)
    ->ArgName("portrait")
    ->Unit(benchmark::kMillisecond)
    ->UseManualTime()
    ->Iterations(5);
BENCHMARK(DiaryScrolls)->Arg(0)->Arg(1)->ArgName("portrait")->Unit(benchmark::kMillisecond)->Iterations(1000);

}  // namespace
