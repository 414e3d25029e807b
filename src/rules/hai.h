#pragma once

#include <array>
#include <span>
#include <vector>

namespace rules {

enum class HaiType { Manzu, Pinzu, Souzu, FanPai, Sangen };

// clang-format off
enum class HaiName {
    None = -1,
    M1, M2, M3, M4, M5, M6, M7, M8, M9,
    P1, P2, P3, P4, P5, P6, P7, P8, P9,
    S1, S2, S3, S4, S5, S6, S7, S8, S9,
    Ton, Nan, Sha, Pei, Haku, Hatsu, Chun,
};
// clang-format on

// A wind: of a seat (Ton deals) or of the round.
enum class Fan { Ton, Nan, Sha, Pe };

// One tile. Two fives of a suit are two tiles: `originalID` tells them apart, and many rules ask for
// that very object. A hand is played with one set of them (MakeHaiSet); everything else refers to its tiles.
struct HaiData {
    HaiType haiType = HaiType::Manzu;
    int number = 0;  // within its suit: 1 to 9, winds 1 to 4, dragons 1 to 3
    int id = -1;     // kind code with gaps, so that id + 1 never leaves a suit; indexes per-kind arrays
    HaiName haiName = HaiName::None;
    int originalID = -1;  // which of the 136 (108) physical tiles
    bool isAka = false;
    bool isNaki = false;   // taken by a call: lies sideways in its meld
    bool isFixed = false;  // may not be discarded now
    bool isTsumoGiri = false;

    HaiData() = default;
    HaiData(HaiType type, int number, int originalID = -1, bool isAka = false);
};

using HaiList = std::vector<HaiData*>;
using HaiSpan = std::span<HaiData* const>;  // what reads tiles takes this: a list, a meld's tiles, a part of a hand

// Per-kind arrays are indexed by HaiData::id and have room for id + 2 of every tile.
inline constexpr int HaiKindLength = 50;
using IDCount = std::array<int, HaiKindLength>;

inline bool IsJihai(const HaiData& hai) { return hai.haiType >= HaiType::FanPai; }
inline bool IsWind(const HaiData& hai, Fan fan) { return hai.haiType == HaiType::FanPai && hai.number == int(fan) + 1; }
// A terminal or an honour.
inline bool IsYaochu(const HaiData& hai) { return IsJihai(hai) || hai.number == 1 || hai.number == 9; }

// The same physical tile, whichever object carries it.
inline bool Equal(const HaiData* a, const HaiData* b) { return a && b && a->originalID == b->originalID; }

// The tiles of a whole set (136, or 108 with three players) in order of their originalID.
std::vector<HaiData> MakeHaiSet(bool sanma, bool akadora);

const char* ToString(HaiName name);      // M1, Ton
const char* GetHaiString(HaiName name);  // as it is said at the table: イーワン

}  // namespace rules
