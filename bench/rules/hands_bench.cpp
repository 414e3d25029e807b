#include <benchmark/benchmark.h>

#include <random>

#include "rules/hai_utility.h"
#include "rules/machi.h"
#include "rules/shanten.h"

using namespace rules;

namespace {

struct Hands {
    std::vector<HaiData> tiles = MakeHaiSet(false, true);
    std::vector<HaiList> hands;

    // Text like 123m44z; a tile that a hand holds twice is two tiles.
    explicit Hands(std::initializer_list<const char*> texts) {
        for (const std::string text : texts) {
            HaiList hand;
            std::size_t first = 0;
            for (std::size_t i = 0; i < text.size(); i++) {
                const std::size_t suit = std::string("mpsz").find(text[i]);
                if (suit == std::string::npos) continue;
                for (; first < i; first++) Take(hand, int(suit), text[first] - '0');
                first = i + 1;
            }
            hands.push_back(hand);
        }
    }
    // As they are dealt.
    explicit Hands(std::size_t size) {
        std::mt19937 dice(1);
        HaiList wall;
        for (HaiData& t : tiles) wall.push_back(&t);
        for (int i = 0; i < 4096; i++) {
            std::shuffle(wall.begin(), wall.end(), dice);
            hands.emplace_back(wall.begin(), wall.begin() + std::ptrdiff_t(size));
        }
    }
    void Take(HaiList& hand, int suit, int number) {
        for (HaiData& t : tiles) {
            const bool honour = suit == 3;
            const int type = honour ? (number > 4 ? 4 : 3) : suit;
            if (int(t.haiType) != type || t.number != (type == 4 ? number - 4 : number)) continue;
            if (std::ranges::find(hand, &t) != hand.end()) continue;
            hand.push_back(&t);
            return;
        }
    }
};

const std::initializer_list<const char*> ordinary{
    "234m345p678s5567p33z", "123m456p789s11223z", "22345678m234p567s", "34555m34567p234s", "112233m4567p8899s"};
const std::initializer_list<const char*> oneSuit{
    "11123456789995m", "22223333444456p", "23344455566678s", "33334444555567m", "11222233334444p", "22334455667788s"};

template <class Work>
void Measure(benchmark::State& state, const Hands& hands, std::size_t size, Work work) {
    std::size_t next = 0;
    for (auto _ : state) {
        const HaiList& hand = hands.hands[next++ % hands.hands.size()];
        work(HaiSpan(hand).first(std::min(hand.size(), size)));
    }
}

void ShantenOfDealtHands(benchmark::State& state) {
    Measure(state, Hands(14), 14, [](HaiSpan h) { benchmark::DoNotOptimize(GetBestShantenAll(h, {})); });
}
void ShantenOfReadyHands(benchmark::State& state) {
    Measure(state, Hands(ordinary), 14, [](HaiSpan h) { benchmark::DoNotOptimize(GetBestShantenAll(h, {})); });
}
void LightSplitsOfDealtHands(benchmark::State& state) {
    Measure(state, Hands(14), 14,
            [](HaiSpan h) { benchmark::DoNotOptimize(GetAllMentsuPaturn(h, {}, CombSearchType::Light)); });
}
void LightSplitsOfReadyHands(benchmark::State& state) {
    Measure(state, Hands(ordinary), 14,
            [](HaiSpan h) { benchmark::DoNotOptimize(GetAllMentsuPaturn(h, {}, CombSearchType::Light)); });
}
template <class Work>
void Each(benchmark::State& state, std::initializer_list<const char*> texts, std::size_t size, Work work) {
    const Hands hands(texts);
    Measure(state, hands, size, work);
}
void Waits(HaiSpan h) {
    static const ModelTiles models;
    benchmark::DoNotOptimize(GetMachiList(models, h, {}, nullptr));
}
void WaitsOrdinary(benchmark::State& state) { Each(state, ordinary, 13, Waits); }
void WaitsOneSuit(benchmark::State& state) { Each(state, {*(oneSuit.begin() + state.range(0))}, 13, Waits); }
void Discards(HaiSpan h) { benchmark::DoNotOptimize(GetReachMoveAble(h, {})); }
void RiichiDiscardsOrdinary(benchmark::State& state) { Each(state, ordinary, 14, Discards); }
void RiichiDiscardsOneSuit(benchmark::State& state) { Each(state, {*(oneSuit.begin() + state.range(0))}, 14, Discards); }
void Readings(HaiSpan h) {
    benchmark::DoNotOptimize(GetAllMentsuComp(h.first(13), {}, h[13], CombSearchType::Full));
}
void ReadingsOneSuit(benchmark::State& state) { Each(state, {*(oneSuit.begin() + state.range(0))}, 14, Readings); }

BENCHMARK(ShantenOfDealtHands);
BENCHMARK(ShantenOfReadyHands);
BENCHMARK(LightSplitsOfDealtHands);
BENCHMARK(LightSplitsOfReadyHands);
BENCHMARK(WaitsOrdinary);
BENCHMARK(WaitsOneSuit)->DenseRange(0, 5);
BENCHMARK(RiichiDiscardsOrdinary);
BENCHMARK(RiichiDiscardsOneSuit)->DenseRange(0, 5);
BENCHMARK(ReadingsOneSuit)->DenseRange(0, 5);

}  // namespace
