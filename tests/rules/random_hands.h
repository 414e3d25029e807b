#pragma once

#include <algorithm>
#include <cstdlib>
#include <random>

#include "rules/match.h"
#include "rules/mentsu.h"

// Hands of every sort, the same ones in each run: from any tiles, few suits or few numbers, with calls.
class RandomHands {
public:
    struct Hand {
        rules::HaiList hai;  // concealed
        rules::MentsuList furo;
    };

    explicit RandomHands(unsigned seed, bool threePlayers = false)
        : sanma(threePlayers), tiles(rules::MakeHaiSet(sanma, true)), dice(seed) {}

    // 13 tiles, or 14 with the drawn one; each call takes three away.
    Hand Next(int size) {
        const int kind = Roll(6);
        auto allowed = [&](const rules::HaiData& t) {
            if (kind <= 1) return true;
            if (kind == 2) return t.haiType == rules::HaiType::Souzu;  // one suit
            if (kind == 3) return t.haiType == rules::HaiType::Pinzu || rules::IsJihai(t);
            if (kind == 4) return t.haiType != rules::HaiType::Manzu && t.number <= 4;  // crowded
            return t.haiType == rules::HaiType::Souzu || (t.haiType == rules::HaiType::Pinzu && t.number >= 6);
        };
        rules::HaiList wall;
        for (rules::HaiData& t : tiles)
            if (allowed(t)) wall.push_back(&t);
        std::shuffle(wall.begin(), wall.end(), dice);

        Hand hand;
        for (int calls = Roll(3) ? 0 : Roll(5); calls > 0; calls--) Call(wall, hand.furo);
        hand.hai.assign(wall.end() - (size - 3 * int(hand.furo.size())), wall.end());
        return hand;
    }

    int Roll(int sides) { return int(dice() % unsigned(sides)); }

private:
    void Call(rules::HaiList& wall, rules::MentsuList& furo) {
        const bool run = Roll(2) == 0;
        for (rules::HaiData* first : wall) {
            rules::HaiList meld{first};
            for (rules::HaiData* t : wall)
                if (t != first && meld.size() < 3 && t->id == (run ? meld.back()->id + 1 : first->id))
                    meld.push_back(t);
            if (meld.size() < 3) continue;
            furo.push_back(run ? rules::Shuntsu::Make(meld[0], meld[1], meld[2], true)
                               : rules::Kotsu::Make(meld[0], meld[1], meld[2], true));
            std::erase_if(wall, [&](rules::HaiData* t) { return std::ranges::find(meld, t) != meld.end(); });
            return;
        }
    }

    bool sanma;
    std::vector<rules::HaiData> tiles;
    std::mt19937 dice;
};

// The long form of the tests does this many times more.
inline int Times(int few, int many) { return std::getenv("LONG_TESTS") ? many : few; }
