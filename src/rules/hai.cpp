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
    : haiType(type), number(tileNumber), id(GetId(type, tileNumber)), haiName(GetHaiName(type, tileNumber)),
      originalID(physical), isAka(aka) {}

}  // namespace rules
