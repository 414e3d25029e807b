#include <benchmark/benchmark.h>

#include <random>

#include "rules/hands.h"
#include "rules/machi.h"
#include "rules/shanten.h"

using namespace rules;

template <class Work>
static void Measure(benchmark::State& state, const std::vector<HaiList>& hands, Work work) {
    std::size_t next = 0;
    for (auto _ : state) benchmark::DoNotOptimize(work(HaiSpan(hands[next++ % hands.size()])));
}

static const auto countShanten = [](HaiSpan hand) { return GetBestShantenAll(hand, {}); };
static const auto splitLightly = [](HaiSpan hand) { return GetAllMentsuPaturn(hand, {}, CombSearchType::Light); };
static const auto findDiscards = [](HaiSpan hand) { return GetReachMoveAble(hand, {}); };
static const auto findWaits = [](HaiSpan hand) {
    static const ModelTiles models;
    return GetMachiList(models, hand.first(13), {}, nullptr);
};

template <class Work>
static void Dealt(benchmark::State& state, Work work, bool oneSuit = false) {
    std::vector<HaiData> tiles = MakeHaiSet(false, true);
    HaiList wall;
    for (HaiData& t : tiles)
        if (!oneSuit || t.haiType == HaiType::Souzu) wall.push_back(&t);
    std::mt19937 dice(1);
    std::vector<HaiList> hands;
    for (int i = 0; i < 4096; i++) {
        std::shuffle(wall.begin(), wall.end(), dice);
        hands.emplace_back(wall.begin(), wall.begin() + 14);
    }
    Measure(state, hands, work);
}
BENCHMARK_CAPTURE(Dealt, countShanten, countShanten);
BENCHMARK_CAPTURE(Dealt, countShantenOfOneSuit, countShanten, true);
BENCHMARK_CAPTURE(Dealt, splitLightly, splitLightly);

template <class Work>
static void Ready(benchmark::State& state, const char* hand, Work work) {
    TileSet tiles;
    Measure(state, {tiles.Take(hand)}, work);
}
static constexpr const char* ordinary = "234m345p678s5567p3z";
BENCHMARK_CAPTURE(Ready, countShanten, ordinary, countShanten);
BENCHMARK_CAPTURE(Ready, findWaits, ordinary, findWaits);
BENCHMARK_CAPTURE(Ready, findDiscards, ordinary, findDiscards);
// The slowest of all hands of one suit.
BENCHMARK_CAPTURE(Ready, findWaitsAtWorst, "3334445556667s1z", findWaits);
BENCHMARK_CAPTURE(Ready, findDiscardsAtWorst, "11223333445678s", findDiscards);
