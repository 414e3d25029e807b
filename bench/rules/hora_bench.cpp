#include <benchmark/benchmark.h>

#include "rules/judged_hand.h"

static void Judge(benchmark::State& state, const char* line) {
    JudgedHand hand(line);
    for (auto _ : state) benchmark::DoNotOptimize(hand.Judge());
}
BENCHMARK_CAPTURE(Judge, ordinary, "234m567p678s99s45m ron=3m riichi dora=1m ura=4p");
BENCHMARK_CAPTURE(Judge, connected, "223344567m99s45p ron=3p riichi");
BENCHMARK_CAPTURE(Judge, called, "567p678s55s46m (234m) ron=5m");
BENCHMARK_CAPTURE(Judge, oneSuit, "2223334445556m ron=6m");
BENCHMARK_CAPTURE(Judge, oneSuitRuns, "1223344556677m ron=1m");
BENCHMARK_CAPTURE(Judge, nineGates, "1112345678999m ron=5m");

static void Simulate(benchmark::State& state) {
    JudgedHand hand("223344567m99s45p tsumo=3p");
    for (auto _ : state) {
        const auto splits = GetAllMentsuComp(hand.seat.teHai, {}, hand.last, rules::CombSearchType::Light);
        benchmark::DoNotOptimize(SimulateHora(hand.match, hand.seat, splits));
    }
}
BENCHMARK(Simulate);
