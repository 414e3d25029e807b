#include <benchmark/benchmark.h>

#include "engine/boxes.h"
#include "engine/stage.h"
#include "engine/widgets.h"
#include "support/frames.h"

using namespace engine;

// The running table at 800 x 450 and double density: 150 boxes, 14 tiles in the hand, 20 labels.
namespace {

struct Table {
    Table() {
        stage.SetWindowSize(Width, Height);
        Object& scene = stage.Scene();
        scene.Add<Image>("cloth", Place{}, "tables/1");
        table = &scene.Add<BoxTable>("table", Place{}, Camera{}, Camera{{0, -4.6f, 12}, {}, 1265, {400, 185}});
        for (int seat = 0; seat < 4; seat++) {
            Solid& side = table->Add<Solid>("seat", Point3{}, 90.f * float(seat));
            for (int i = 0; i < 24; i++)
                AddTile(side, {-0.65f + 0.266f * float(i % 6), -0.98f - 0.36f * float(i / 6), 0});
            for (int i = 0; i < 13; i++) AddTile(side, {-1.6f + 0.262f * float(i), -2.5f, 0}).tilt = 90;
        }
        flying = &AddTile(*table, {-2, 1, 0.3f});
        AddTile(*table, {2.4f, -2.1f, 0});
        for (int i = 0; i < 14; i++)
            scene.Add<Image>("hand", Both({-310 + 46.f * float(i), 190, 46, 61}), "tiles/front/" + Face(i));
        for (int i = 0; i < 20; i++)
            scene.Add<Text>("label", Both({-350 + 70.f * float(i % 10), i < 10 ? -200.f : 140.f, 70, 20}), "東 25,000",
                            TextStyle{.size = 12});
        Frame();
    }
    static std::string Face(int i) { return std::string(1, "mps"[i % 3]) + char('1' + i % 9); }
    Box& AddTile(Object& to, Point3 at) {
        return to.Add<Box>("tile", BoxLook{.face = "tiles/" + Face(count++), .back = "tiles/back"}, at);
    }
    void Frame(int width = Width, int height = Height) { StepAndPaint(stage, painter, width, height); }
    static constexpr int Width = 1600, Height = 900;
    Stage stage;
    Painter painter;
    BoxTable* table;
    Box* flying;
    int count = 0;
};

void AtRest(benchmark::State& state) {
    Table table;
    for (auto _ : state) table.Frame();
}

// It flies over the rivers of the far and the left player and lands again and again.
void ATileFlies(benchmark::State& state) {
    Table table;
    int step = 0;
    for (auto _ : state) {
        const float t = float(step++ % 12) / 11;
        table.flying->at = Mix(Point3{-2, 1, 0.6f}, Point3{0.5f, 1.1f, 0.19f}, t);
        table.flying->yaw = 30 * (1 - t);
        table.Frame();
    }
}

void AVeilFades(benchmark::State& state) {
    Table table;
    Panel& veil = table.stage.Scene().Add<Panel>("veil", Place{}, BoxStyle::Plain(Black));
    int step = 0;
    for (auto _ : state) {
        veil.alpha = float(step++ % 60) / 90;
        table.Frame();
    }
}

void AllAnew(benchmark::State& state) {
    Table table;
    int step = 0;
    for (auto _ : state) {
        table.table->cameras[1].centre.x = 400 + float(++step % 2);
        table.Frame();
    }
}

// Every picture and text is made at a size that is new.
void AfterAResize(benchmark::State& state) {
    Table table;
    int width = Table::Width;
    for (auto _ : state) {
        width -= 16;
        table.Frame(width, width * 9 / 16);
    }
}

BENCHMARK(AtRest)->Unit(benchmark::kMillisecond)->UseRealTime();
BENCHMARK(ATileFlies)->Unit(benchmark::kMillisecond)->UseRealTime();
BENCHMARK(AVeilFades)->Unit(benchmark::kMillisecond)->UseRealTime();
BENCHMARK(AllAnew)->Unit(benchmark::kMillisecond)->UseRealTime();
BENCHMARK(AfterAResize)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(10);

}  // namespace
