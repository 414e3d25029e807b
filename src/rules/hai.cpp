#include "rules/hai.h"

#include <array>

namespace rules {

static int GetId(HaiType type, int number) {
    if (number < 1) return -1;
    switch (type) {
        case HaiType::Manzu: return number - 1;
        case HaiType::Pinzu: return number + 9;
        case HaiType::Souzu: return number + 19;
        case HaiType::FanPai: return 28 + 2 * number;
        case HaiType::Sangen: return 38 + 2 * number;
    }
    return -1;
}

static HaiName GetHaiName(HaiType type, int number) {
    static constexpr std::array<int, 5> before{-1, 8, 17, 26, 30};
    return HaiName(number + before[std::size_t(type)]);
}

HaiData::HaiData(HaiType type, int tileNumber, int physical, bool aka)
    : haiType(type),
      number(tileNumber),
      id(GetId(type, tileNumber)),
      haiName(GetHaiName(type, tileNumber)),
      originalID(physical),
      isAka(aka) {}

std::vector<HaiData> MakeHaiSet(bool sanma, bool akadora) {
    std::vector<HaiData> tiles;
    for (int copy = 0; copy < 4; copy++) {
        auto add = [&](HaiType type, int number) {
            const bool aka = akadora && copy == 3 && number == 5;
            tiles.emplace_back(type, number, int(tiles.size()), aka);
        };
        for (int n = 1; n <= 9; n++) {
            if (!sanma || n == 1 || n == 9) add(HaiType::Manzu, n);
            add(HaiType::Pinzu, n);
            add(HaiType::Souzu, n);
        }
        for (int n = 1; n <= 4; n++) add(HaiType::FanPai, n);
        for (int n = 1; n <= 3; n++) add(HaiType::Sangen, n);
    }
    return tiles;
}

const char* ToString(HaiName name) {
    static constexpr const char* names[] = {"M1",  "M2",  "M3",  "M4",  "M5",   "M6",    "M7",  "M8", "M9",
                                            "P1",  "P2",  "P3",  "P4",  "P5",   "P6",    "P7",  "P8", "P9",
                                            "S1",  "S2",  "S3",  "S4",  "S5",   "S6",    "S7",  "S8", "S9",
                                            "Ton", "Nan", "Sha", "Pei", "Haku", "Hatsu", "Chun"};
    return name == HaiName::None ? "None" : names[int(name)];
}

const char* GetHaiString(HaiName name) {
    static constexpr const char* names[] = {
        "イーワン", "リャンワン", "サンワン", "スーワン", "ウーワン", "ローワン", "チーワン", "パーワン", "キュウワン",
        "イーピン", "リャンピン", "サンピン", "スーピン", "ウーピン", "ローピン", "チーピン", "パーピン", "キュウピン",
        "イーソウ", "リャンソウ", "サンソウ", "スーソウ", "ウーソウ", "ローソウ", "チーソウ", "パーソウ", "キュウソウ",
        "トン",     "ナン",       "シャー",   "ペー",     "ハク",     "ハツ",     "チュン"};
    return names[int(name)];
}

}  // namespace rules
