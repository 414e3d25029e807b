#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "rules/hai.h"

namespace rules {

// The numbers are those of statistics, records and the server.
enum class YakuName {
    Reach,
    DoubleReach,
    RinshanKaiho,
    Haitei,
    Houtei,
    Chankan,
    Ippatsu,
    Tanyao,
    MenzenTsumo,
    Pinfu,
    Ipeiko,
    Haku,
    Hatsu,
    Chun,
    Jikaze,
    Bakaze,
    Renpu,
    Chanta,
    Honitsu,
    Honrohtoh,
    Sanshokudohjun,
    Ikkitsukan,
    Toitoiho,
    Sanshokudohko,
    Sananko,
    Sankantsu,
    Shosangen,
    Chitoitsu,
    Ryanpeiko,
    Junchan,
    Chinitsu,
    IsoSanshun,
    SanRenko,
};
inline constexpr int YakuNameLength = 33;

enum class YakuManName {
    Kokushimuso,
    Suanko,
    Churenpohtoh,
    Daisangen,
    Tsuiso,
    Shosushi,
    Daisushi,
    Ryuiso,
    Chinrohtoh,
    Sukantsu,
    Tenho,
    Chiho,
    Renho,
    Surenko,
    Parenchan,
    Daisharin,
    ShisanPuto,
    SuankoTanki,
    KokushimusoJusanmenMachi,
    JunseiChinrohtoh,  // 純正九蓮宝燈; the misleading name is the agreed one
};
inline constexpr int YakuManNameLength = 20;

const std::string& GetName(Fan fan);      // 東
const std::string& GetNameKana(Fan fan);  // トン
Fan ParseFan(std::string_view name);      // the wind of a kanji name; Ton for anything else

// Empty for a number that names nothing: records from elsewhere may hold one.
const std::string& GetName(YakuName yaku);
const std::string& GetNameKana(YakuName yaku);
const std::string& GetName(YakuManName yakuman);

// 105 is 百五, 0 is 零; a negative number has none.
std::string GetKansuji(std::int64_t number);

std::string GetKyokuName(Fan ba, int kyoku, int honba = 0);  // 東一局, or 東一局 二本場

}  // namespace rules
