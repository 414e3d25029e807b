#include <benchmark/benchmark.h>

#include <time.h>

#include <algorithm>

#include "cpu/ai_player.h"
#include "cpu/dahai_select.h"
#include "rules/hai_utility.h"
#include "support/thread_time.h"
#include "table/flow/table_fixture.h"

namespace cpu {
namespace {

struct Seat : rules::Seat {};

// A table in the middle of a hand: random tiles, or tiles of one suit for the worst case.
struct Table {
    std::vector<rules::HaiData> set = rules::MakeHaiSet(false, true);
    std::array<Seat, 4> seats;
    table::MatchState match;
    table::AIParameterTable levels;
    std::unique_ptr<table::AIParameters> parameters;
    engine::Random random;
    rules::HaiList unseen;

    Table(std::uint64_t seed, bool exMode, bool oneSuit, bool othersReach) : random(seed) {
        match.settingValues[rules::SettingType::BattleType] = 2;
        match.turn = 40;
        levels.UseExMode = exMode;
        parameters = levels.GetAIParaMeters(2);
        for (rules::HaiData& hai : set) unseen.push_back(&hai);
        random.Shuffle(std::span(unseen));
        if (oneSuit) std::ranges::partition(unseen, [](auto* hai) { return hai->haiType != rules::HaiType::Souzu; });
        const auto draw = [this] {
            rules::HaiData* hai = unseen.back();
            unseen.pop_back();
            return hai;
        };
        for (std::size_t i = 0; i < seats.size(); i++) {
            seats[i].fan = rules::Fan(i);
            seats[i].reach = othersReach && i > 0;
            match.seats.push_back(&seats[i]);
        }
        for (int i = 0; i < 13; i++) seats[0].teHai.push_back(draw());
        seats[0].teHai = rules::Sort(seats[0].teHai);
        seats[0].tsumo = draw();
        random.Shuffle(std::span(unseen));
        for (Seat& seat : seats)
            for (int i = 0; i < 8; i++) seat.daHaiAllList.push_back(draw());
    }

    Situation At() {
        return {.match = match,
                .player = seats[0],
                .aIParameters = *parameters,
                .levels = levels,
                .random = random,
                .unOpenHaiList = unseen,
                .rank = 2,
                .rankUpNeedPoint = 1000,
                .turnCount = 8,
                .point = 25000,
                .bestOtherPoint = 30000};
    }
};

engine::Routine Decide(Situation situation, bool* done) {
    benchmark::DoNotOptimize(co_await DahaiSelectThink(std::move(situation)));
    *done = true;
}

// One whole decision an iteration. Reports the longest decision and the longest share of one frame, too.
void Dahai(benchmark::State& state, bool exMode, bool oneSuit, bool othersReach) {
    double longest = 0, longestFrame = 0;
    std::uint64_t seed = 0;
    for (auto _ : state) {
        Table table(seed++ % 500, exMode, oneSuit, othersReach);
        engine::Clock clock;
        engine::Routines routines(clock);
        bool done = false;
        double whole = 0;
        double frame = Milliseconds();
        routines.Start(Decide(table.At(), &done));
        for (;;) {
            const double time = Milliseconds() - frame;
            whole += time;
            longestFrame = std::max(longestFrame, time);
            if (done) break;
            frame = Milliseconds();
            clock.Step(1 / 60.0);
        }
        state.SetIterationTime(whole / 1000);
        longest = std::max(longest, whole);
    }
    state.counters["longest_ms"] = longest;
    state.counters["longest_frame_ms"] = longestFrame;
}

void Options(benchmark::internal::Benchmark* b) { b->UseManualTime()->Unit(benchmark::kMillisecond); }

BENCHMARK_CAPTURE(Dahai, attack, false, false, false)->Apply(Options);
BENCHMARK_CAPTURE(Dahai, attack_one_suit, false, true, false)->Apply(Options);
BENCHMARK_CAPTURE(Dahai, fold, false, false, true)->Apply(Options);
BENCHMARK_CAPTURE(Dahai, extended_attack, true, false, false)->Apply(Options);
BENCHMARK_CAPTURE(Dahai, extended_attack_one_suit, true, true, false)->Apply(Options);
BENCHMARK_CAPTURE(Dahai, extended_fold, true, false, true)->Apply(Options);

// A whole match of four strongest players.
void HalfGame(benchmark::State& state, bool exMode) {
    std::uint64_t seed = 0;
    for (auto _ : state) {
        table::TestTable table(++seed, nullptr, MakeAIPlayer);
        table.services.aIParameterTable.UseExMode = exMode;
        table.NewMatch();
        using enum rules::SettingType;
        table.match.settingValues[BattleType] = 2;
        for (const auto level : {Player1_CPULevel, Player2_CPULevel, Player3_CPULevel})
            table.match.settingValues[level] = 2;
        if (!table.Play()) state.SkipWithError("the match hangs");
    }
}
BENCHMARK_CAPTURE(HalfGame, usual, false)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(HalfGame, extended, true)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace cpu
