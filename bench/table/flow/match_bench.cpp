#include <benchmark/benchmark.h>

#include "data/store.h"
#include "engine/preferences.h"
#include "table/flow/match_runner.h"
#include "table/flow/table_services.h"
#include "table/flow/table_view.h"

// A whole half game of the simplest seats, without a window.
static void HalfGame(benchmark::State& state) {
    std::uint64_t seed = 0;
    int hands = 0;
    for (auto _ : state) {
        engine::Clock clock;
        engine::Preferences preferences;
        data::Store store(preferences, [] { return data::UnsetDateTime; }, "/nowhere");
        table::TableServices services(clock, store, engine::Random(seed++));
        table::TableView view;
        table::MatchState match;
        engine::Random dice(seed);
        match.Initialize(store, dice);
        table::MatchRunner runner(match, services, view, [](table::Table& hand, int index, bool) {
            return std::make_unique<table::Opponent>(hand, index);
        });
        runner.Start();
        clock.RunUntil([&] { return runner.Finished(); });
        hands += match.kyokuBattleCount;
    }
    state.counters["hands"] = benchmark::Counter(hands, benchmark::Counter::kAvgIterations);
}
BENCHMARK(HalfGame)->Unit(benchmark::kMillisecond);
