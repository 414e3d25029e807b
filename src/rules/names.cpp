#include "rules/names.h"

namespace rules {

using Names = const std::string[];

static const std::string none;

template <std::size_t N>
static const std::string& At(const std::string (&names)[N], int index) {
    return index >= 0 && index < int(N) ? names[index] : none;
}

static Names fanNames = {"東", "南", "西", "北"};
static Names fanKana = {"トン", "ナン", "シャー", "ペー"};

static const struct {
    std::string kanji, kana;
} yakuNames[YakuNameLength] = {
    {"立直", "リーチ"},
    {"ダブル立直", "ダブルリーチ"},
    {"嶺上開花", "リンシャンカイホウ"},
    {"海底撈月", "ハイテイラオユエ"},
    {"河底撈魚", "ホウテイラオユイ"},
    {"槍槓", "チャンカン"},
    {"一発", "イッパツ"},
    {"断公九", "タンヤオ"},
    {"門前自摸", "メンゼンツモ"},
    {"平和", "ピンフ"},
    {"一盃口", "イーペイコー"},
    {"白", "ハク"},
    {"發", "ハツ"},
    {"中", "チュン"},
    {"自風牌", "ジカゼハイ"},
    {"場風牌", "バカゼハイ"},
    {"連風牌", "レンプウハイ"},
    {"混全帯", "チャンタ"},
    {"混一色", "ホンイーソー"},
    {"混老頭", "ホンロウトウ"},
    {"三色同順", "サンショクドウジュン"},
    {"一気通貫", "イッキツウカン"},
    {"対々和", "トイトイホー"},
    {"三色同刻", "サンショクドウコウ"},
    {"三暗刻", "サンアンコウ"},
    {"三槓子", "サンカンツ"},
    {"小三元", "ショウサンゲン"},
    {"七対子", "チートイツ"},
    {"二盃口", "リャンペイコー"},
    {"純全帯", "ジュンチャン"},
    {"清一色", "チンイーソー"},
    {"一色三順", "イーソーサンシュン"},
    {"三連刻", "サンレンコウ"},
};

static Names yakumanNames = {
    "国士無双",
    "四暗刻",
    "九蓮宝燈",
    "大三元",
    "字一色",
    "小四喜",
    "大四喜",
    "緑一色",
    "清老頭",
    "四槓子",
    "天和",
    "地和",
    "人和",
    "四連刻",
    "八連荘",
    "大車輪",
    "十三不塔",
    "四暗刻単騎",
    "国士無双十三面待ち",
    "純正九蓮宝燈",
};
static_assert(std::size(yakumanNames) == YakuManNameLength);

const std::string& GetName(Fan fan) { return At(fanNames, int(fan)); }
const std::string& GetNameKana(Fan fan) { return At(fanKana, int(fan)); }

Fan ParseFan(std::string_view name) {
    for (int i = 0; i < 4; i++)
        if (fanNames[i] == name) return Fan(i);
    return Fan::Ton;
}

static bool IsNamed(YakuName yaku) { return int(yaku) >= 0 && int(yaku) < YakuNameLength; }
const std::string& GetName(YakuName yaku) { return IsNamed(yaku) ? yakuNames[int(yaku)].kanji : none; }
const std::string& GetNameKana(YakuName yaku) { return IsNamed(yaku) ? yakuNames[int(yaku)].kana : none; }
const std::string& GetName(YakuManName yakuman) { return At(yakumanNames, int(yakuman)); }

std::string GetKansuji(std::int64_t number) {
    static const char* const digits[] = {"", "一", "二", "三", "四", "五", "六", "七", "八", "九"};
    static const char* const units[] = {"", "十", "百", "千"};
    static const char* const groups[] = {"", "万", "億", "兆", "京"};
    if (number == 0) return "零";
    std::string text;
    for (int place = 0; number > 0; place++, number /= 10) {
        const int unit = place % 4;
        const int digit = int(number % 10);
        if (unit == 0 && number % 10000 != 0) text = groups[place / 4] + text;
        if (digit == 0) continue;
        // Ten is 十, but ten thousand is 一万: only the units go without their one.
        text = (digit == 1 && unit != 0 ? "" : digits[digit]) + std::string(units[unit]) + text;
    }
    return text;
}

std::string GetKyokuName(Fan ba, int kyoku, int honba) {
    return GetName(ba) + GetKansuji(kyoku) + "局" + (honba > 0 ? " " + GetKansuji(honba) + "本場" : "");
}

}  // namespace rules
