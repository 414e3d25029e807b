#pragma once

#include <algorithm>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "rules/match.h"
#include "rules/mentsu.h"

// Hands in text: 123m406p77z. m characters, p circles, s bamboo, z East South West North White Green Red;
// 0 is a red five.

struct TestMatch : rules::Match {};
struct TestSeat : rules::Seat {};

// A whole set to take tiles from. The fourth 5 of a suit is red as 0 and plain as 5.
class TileSet {
public:
    explicit TileSet(bool sanma = false) : tiles(rules::MakeHaiSet(sanma, true)), taken(tiles.size()) {}

    rules::HaiList Take(std::string_view text) {
        rules::HaiList hand;
        std::size_t first = 0;
        for (std::size_t i = 0; i < text.size(); i++) {
            if (text[i] == ' ' || (text[i] >= '0' && text[i] <= '9')) continue;
            for (; first < i; first++)
                if (text[first] != ' ') hand.push_back(TakeOne(text[first] - '0', text[i]));
            first = i + 1;
        }
        return hand;
    }
    rules::HaiData* One(std::string_view text) { return Take(text).at(0); }

    rules::HaiList Left() {
        rules::HaiList left;
        for (std::size_t i = 0; i < tiles.size(); i++)
            if (!taken[i]) left.push_back(&tiles[i]);
        return left;
    }

    // A called meld: the kind of meld follows from its tiles, how it was made is given for quads.
    rules::Mentsu Call(std::string_view text, rules::NakiType kan = rules::NakiType::DaiMinKan) {
        const rules::HaiList t = Take(text);
        if (t.size() == 4) return rules::Kantsu::Make(t[0], t[1], t[2], t[3], kan);
        if (t.at(0)->id == t.at(1)->id) return rules::Kotsu::Make(t[0], t[1], t.at(2), true);
        rules::Mentsu run = rules::Shuntsu::Make(t[0], t[1], t.at(2), true);
        std::ranges::copy(t, run.hai.begin());  // it lies as it was told
        return run;
    }

private:
    rules::HaiData* TakeOne(int digit, char suit) {
        const bool aka = digit == 0;
        const std::size_t type = std::string_view("mpsz").find(suit);
        const bool sangen = type == 3 && digit > 4;
        for (std::size_t i = 0; i < tiles.size(); i++) {
            const rules::HaiData& tile = tiles[i];
            if (taken[i] || (aka && !tile.isAka) || int(tile.haiType) != int(type) + sangen) continue;
            if (tile.number != (aka ? 5 : sangen ? digit - 4 : digit)) continue;
            taken[i] = true;
            tiles[i].isAka = aka;
            return &tiles[i];
        }
        throw std::invalid_argument("no such tile left: " + std::string(1, char('0' + digit)) + suit);
    }

    std::vector<rules::HaiData> tiles;
    std::vector<bool> taken;
};

// The inverse, in the order given.
inline std::string Text(rules::HaiSpan hand) {
    std::string text;
    for (std::size_t i = 0; i < hand.size(); i++) {
        const rules::HaiData& t = *hand[i];
        const char suit = "mpszz"[int(t.haiType)];
        text += char('0' + (t.isAka ? 0 : t.haiType == rules::HaiType::Sangen ? t.number + 4 : t.number));
        if (i + 1 == hand.size() || "mpszz"[int(hand[i + 1]->haiType)] != suit) text += suit;
    }
    return text;
}

inline std::string Text(const rules::Mentsu& meld) { return Text(meld.HaiList()); }
inline std::string Text(rules::MentsuSpan melds) {
    std::string text;
    for (const rules::Mentsu& m : melds) text += (text.empty() ? "" : " ") + Text(m);
    return text;
}
