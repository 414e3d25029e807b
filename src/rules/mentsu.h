#pragma once

#include <array>
#include <span>

#include "rules/hai.h"

namespace rules {

// What a seat does, as records, replays and the online wire number it. On a meld: how it was made.
enum class NakiType {
    RonPass = -2,
    BeforeNakiPass = -1,  // nothing declared in the own turn
    AfterNakiPass = 0,    // no call; on a meld: a concealed group
    Chi = 1,
    Pon = 2,
    AnKan = 3,
    DaiMinKan = 4,
    KaKan = 5,
    Reach = 6,
    TsumoAgari = 7,
    Ron = 8,
    Tsumo = 9,
    Dahai = 10,
    AgaridomeYes = 11,
    AgaridomeNo = 12,
    KyushuKyuhai = 13,
};

enum class MentsuType { Shuntsu, Kotsu, Kantsu, Toitsu, Tatsu };

// A group of tiles: a run, triplet, quad, pair or partial run. A small value; its tiles belong to the hand.
struct Mentsu {
    MentsuType type = MentsuType::Tatsu;
    NakiType nakiType = NakiType::AfterNakiPass;
    bool isOpen = false;
    int count = 0;
    std::array<HaiData*, 4> hai{};
    HaiData* identifierHai = nullptr;  // the tile that names the meld: the middle one of a run

    std::span<HaiData* const> HaiList() const { return {hai.data(), std::size_t(count)}; }
    bool Is(MentsuType t) const { return type == t; }
};

using MentsuList = std::vector<Mentsu>;

}  // namespace rules
