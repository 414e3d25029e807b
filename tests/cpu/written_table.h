#pragma once

#include <gtest/gtest.h>

#include <optional>
#include <string_view>

#include "cpu/safe_pai.h"
#include "cpu/situation.h"
#include "engine/routine.h"
#include "rules/hai_utility.h"

namespace cpu {

// A table written down: hands and rivers in the notation 123m406p77z (0 is a red five, 5 to 7z are dragons).
// Every tile is taken from one set, and what nobody shows is unseen.
class WrittenTable {
public:
    struct TestSeat : rules::Seat {};

    explicit WrittenTable(std::uint64_t seed = 1) : random(seed), set(rules::MakeHaiSet(false, true)) {
        match.settingValues[rules::SettingType::BattleType] = 2;
        match.settingValues[rules::SettingType::Kuitan] = rules::ON;
        match.turn = 60;
        for (std::size_t i = 0; i < seats.size(); i++) {
            seats[i].fan = rules::Fan(i);
            seats[i].lightSearch = true;
            match.seats.push_back(&seats[i]);
        }
        SetLevel(2);
    }
    WrittenTable(const WrittenTable&) = delete;

    void SetLevel(int level) { parameters = levels.GetAIParaMeters(level); }

    rules::HaiList Take(std::string_view text) {
        rules::HaiList tiles;
        for (std::size_t from = 0; from < text.size();) {
            const std::size_t end = text.find_first_of("mpsz", from);
            const std::size_t suit = std::string_view("mpsz").find(text[end]);
            for (; from < end; from++) tiles.push_back(TakeOne(suit, text[from] - '0'));
            from++;
        }
        return tiles;
    }

    // A called meld. Of a run: lowest first.
    void Call(rules::Seat& seat, std::string_view text, rules::NakiType type) {
        const rules::HaiList t = Take(text);
        using enum rules::NakiType;
        rules::Mentsu meld = type == Chi   ? rules::Shuntsu::Make(t[0], t[1], t[2], true)
                             : type == Pon ? rules::Kotsu::Make(t[0], t[1], t[2], true)
                                           : rules::Kantsu::Make(t[0], t[1], t[2], t[3], type);
        meld.isOpen = type != AnKan;
        seat.furo.push_back(meld);
        for (rules::HaiData* hai : t) shown.push_back(hai);
    }

    void Discard(rules::Seat& seat, std::string_view text) {
        for (rules::HaiData* hai : Take(text)) {
            seat.daHaiAllList.push_back(hai);
            match.playLog.push_back({rules::PlayLogType::Dahai, hai, &seat});
            shown.push_back(hai);
        }
    }

    // The dora itself, not its indicator.
    void Dora(std::string_view text) {
        for (rules::HaiData* hai : Take(text)) match.doraHaiList.push_back(match.models[hai->id]), Return(hai);
    }

    Situation At(int index) {
        rules::Seat& seat = seats[std::size_t(index)];
        rules::HaiList seen = seat.GetAllTeHai();
        seen.insert(seen.end(), shown.begin(), shown.end());
        rules::HaiList all;
        for (rules::HaiData& hai : set) all.push_back(&hai);
        return {.match = match, .player = seat, .aIParameters = *parameters, .levels = levels, .random = random,
                .unOpenHaiList = rules::RemoveHai(all, seen), .rank = 2, .rankUpNeedPoint = 1000,
                .point = 25000, .bestOtherPoint = 30000};
    }

    // Runs a decision to its end, frame by frame.
    template <class T>
    T Run(engine::Task<T> task) {
        std::optional<T> result;
        engine::Clock clock;
        engine::Routines routines(clock);
        routines.Start(Keep(std::move(task), &result));
        clock.RunUntil([&] { return result.has_value(); });
        return std::move(*result);
    }

    engine::Random random;
    table::AIParameterTable levels;
    std::unique_ptr<table::AIParameters> parameters;
    table::MatchState match;
    std::array<TestSeat, 4> seats;

private:
    template <class T>
    static engine::Routine Keep(engine::Task<T> task, std::optional<T>* result) {
        result->emplace(co_await task);
    }

    rules::HaiData* TakeOne(std::size_t suit, int number) {
        for (std::size_t i = 0; i < set.size(); i++) {
            rules::HaiData& hai = set[i];
            const bool honour = hai.id >= 30;
            const std::size_t ofSuit = honour ? 3 : std::size_t(hai.haiType);
            const int ofNumber = hai.isAka ? 0 : hai.haiType == rules::HaiType::Sangen ? hai.number + 4 : hai.number;
            if (taken[i] || ofSuit != suit || ofNumber != number) continue;
            taken[i] = true;
            return &hai;
        }
        ADD_FAILURE() << "no tile left: " << number << "mpsz"[suit];
        return nullptr;
    }
    void Return(const rules::HaiData* hai) { taken[std::size_t(hai - set.data())] = false; }

    std::vector<rules::HaiData> set;
    std::array<bool, 136> taken{};
    rules::HaiList shown;
};

// The kinds of a list as text: 1m5p7z.
inline std::string Name(int id) {
    if (id < 30) return std::to_string(id % 10 + 1) + "mps"[id / 10];
    return std::to_string(id < 40 ? (id - 30) / 2 + 1 : (id - 40) / 2 + 5) + 'z';
}

// Every kind that has a value, in order: "1m:2 4m:1".
template <class T>
std::string Values(const std::array<T, rules::HaiKindLength>& values) {
    std::string text;
    for (std::size_t id = 0; id < values.size(); id++) {
        if (values[id] == 0) continue;
        std::string number = std::to_string(values[id]);
        if (number.find('.') != number.npos) {
            while (number.back() == '0') number.pop_back();
            if (number.back() == '.') number.pop_back();
        }
        text += (text.empty() ? "" : " ") + Name(int(id)) + ':' + number;
    }
    return text;
}

}  // namespace cpu
