#include <benchmark/benchmark.h>

#include "wire/filled.h"
#include "wire/online_home.h"
#include "wire/rankings.h"

// The argument is the number of rows in every list.
template <class T>
static void Decode(benchmark::State& state) {
    const std::string bytes = wire::Filled<T>(std::size_t(state.range()));
    for (auto _ : state) benchmark::DoNotOptimize(wire::Decode<T>(bytes).value());
    state.counters["bytes"] = double(bytes.size());
}
BENCHMARK(Decode<wire::OnlineJson>)->Arg(30)->Unit(benchmark::kMicrosecond);
BENCHMARK(Decode<wire::OnlineRankingJson>)->Arg(100)->Unit(benchmark::kMicrosecond);
