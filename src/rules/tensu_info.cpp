#include "rules/tensu_info.h"

#include <algorithm>
#include <numeric>

#include "rules/hai_utility.h"
#include "rules/yaku.h"

namespace rules {

int HanType::GetHan(const std::vector<HanType>& lines) {
    return std::accumulate(lines.begin(), lines.end(), 0,
                           [](int sum, const HanType& line) { return sum + line.point; });
}

int FuType::GetFu(const std::vector<FuType>& lines) {
    if (!lines.empty() && lines.front().fixedFu) return lines.front().point;
    return UpperCut(
        std::accumulate(lines.begin(), lines.end(), 0, [](int sum, const FuType& line) { return sum + line.point; }),
        10);
}

std::string Print(const HanType& line) {
    if (line.point == HanType::YakumanHan) return line.name + " 役満";
    if (line.point == HanType::DoubleYakumanHan) return line.name + " ダブル役満";
    return line.name + " " + std::to_string(line.point) + "翻";
}

std::string Print(const FuType& line) { return line.name + " " + std::to_string(line.point) + "符"; }

std::int64_t TensuInfo::GetPriorityValue() const {
    return std::int64_t(point) * 1'000'000 + yakumanScore * 100'000 + hanPoint * 1'000 + fuPoint;
}

static std::vector<HanType> GetHanType(const Reading& r, const std::vector<MatchedYaku>& matched) {
    std::vector<HanType> lines;
    lines.reserve(matched.size() + 5);
    for (const MatchedYaku& yaku : matched) lines.push_back({std::string(yaku.text), yaku.han});

    using DoraType = HanType::DoraType;
    static constexpr const char* names[] = {"", "ドラ", "カンドラ", "裏ドラ", "カン裏ドラ", "赤ドラ"};
    std::array<int, std::size(names)> counts{};
    // An indicator that was turned for a kan counts apart from the first one.
    const auto count = [&](const HaiData* hai, const HaiList& dora, DoraType first, DoraType kan) {
        for (std::size_t i = 0; i < dora.size(); i++)
            if (dora[i]->id == hai->id) counts[std::size_t(i == 0 ? first : kan)]++;
    };
    const bool uradora = r.player.reach && !r.simulation;
    const bool akadora = r.match.settingValues.IsOn(SettingType::Akadora);
    for (const Mentsu& m : r.hand.AllMentsu()) {
        for (const HaiData* hai : m.HaiList()) {
            count(hai, r.match.doraHaiList, DoraType::Dora, DoraType::KanDora);
            if (uradora) count(hai, r.match.uraDoraHai, DoraType::Uradora, DoraType::KanUraDora);
            if (akadora && hai->isAka) counts[std::size_t(DoraType::Akadora)]++;
        }
    }
    for (std::size_t i = 1; i < counts.size(); i++)
        if (counts[i] > 0)
            lines.push_back({names[i] + (counts[i] > 1 ? std::to_string(counts[i]) : ""), counts[i], DoraType(i)});
    return lines;
}

static FuType MeldFu(const Mentsu& m) {
    const bool isKan = m.Is(MentsuType::Kantsu);
    const bool isYaochu = IsYaochu(*m.hai[0]);
    const std::string kind = isKan ? (m.isOpen ? "明槓" : "暗槓") : (m.isOpen ? "明刻" : "暗刻");
    const int fu = (isKan ? 8 : 2) * (m.isOpen ? 1 : 2) * (isYaochu ? 2 : 1);
    return {kind + (isYaochu ? "幺九牌" : "中張牌"), fu, {}, {m}};
}

static std::vector<FuType> GetFuType(const Reading& r, const std::vector<MatchedYaku>& matched) {
    for (const MatchedYaku& yaku : matched) {
        if (yaku.Is(YakuName::Pinfu)) {
            if (r.IsTsumo()) return {{"平和ツモ", 20, {}, {}, true}};
            return {{"副底", 20}, {"門前加符", 10}};
        }
        if (yaku.Is(YakuName::Chitoitsu)) return {{"七対子", 25, {}, {}, true}};
    }

    std::vector<FuType> lines{{"副底", 20}};
    if (r.IsTsumo())
        lines.push_back({"ツモ符", 2, {r.hand.Last()}});
    else if (r.IsMenzen())
        lines.push_back({"門前加符", 10});

    for (const Mentsu& m : r.hand.AllMentsu())
        if (m.Is(MentsuType::Kotsu) || m.Is(MentsuType::Kantsu)) lines.push_back(MeldFu(m));

    const Mentsu& pair = r.hand.ToitsuList().front();
    const HaiData& hai = *pair.identifierHai;
    if (IsWind(hai, r.player.fan)) lines.push_back({"雀頭門風牌", 2, {}, {pair}});
    if (IsWind(hai, r.match.ba)) lines.push_back({"雀頭圏風牌", 2, {}, {pair}});
    if (hai.haiType == HaiType::Sangen) lines.push_back({"雀頭三元牌", 2, {}, {pair}});

    for (const MachiType type : {MachiType::Tanki, MachiType::Penchan, MachiType::Kanchan}) {
        const MachiList& waits = r.machi[std::size_t(type)];
        if (waits.empty()) continue;
        FuType line{GetName(type), 2};
        for (const MachiInfo& wait : waits)
            if (wait.machiMentsu) line.mentsu.push_back(*wait.machiMentsu);
        lines.push_back(std::move(line));
        break;
    }
    return lines;
}

// Han and fu as one discarder pays them, not yet rounded or limited. From 13 han on nothing is added.
static int GetPoint(bool dealer, int hanPoint, int fuPoint) {
    return (1 << std::min(hanPoint, 13)) * fuPoint * (dealer ? 24 : 16);
}

static void SetYakumanPoints(TensuInfo& info, bool dealer) {
    bool twice = false;
    for (const MatchedYaku& yaku : info.matchiYakuList) {
        info.hanTypeList.push_back({std::string(yaku.text), yaku.han});
        info.yakumanScore += yaku.IsDoubleYakuman() ? 2 : 1;
        twice |= yaku.IsDoubleYakuman();
    }
    // Several yakuman don't add up.
    info.point = (dealer ? 48000 : 32000) * (twice ? 2 : 1);
    info.hanPoint = twice ? -1 : 0;
    info.manganType = twice ? ManganType::DoubleYakuman : ManganType::Yakuman;
}

static void SetPoints(TensuInfo& info, bool dealer) {
    static constexpr struct {
        int han;
        ManganType type;
        int point;
    } limits[] = {
        {13, ManganType::KazoeYakuman, 32000}, {11, ManganType::SanBaiMan, 24000}, {8, ManganType::BaiMan, 16000},
        {6, ManganType::Haneman, 12000},       {0, ManganType::Mangan, 8000},
    };
    const auto share = [dealer](int point) { return dealer ? point * 3 / 2 : point; };

    info.point = UpperCut(GetPoint(dealer, info.hanPoint, info.fuPoint), 100);
    if (info.point < share(8000)) return;
    const auto& limit = *std::ranges::find_if(limits, [&](const auto& l) { return info.hanPoint >= l.han; });
    info.manganType = limit.type;
    info.point = share(limit.point);
}

TensuInfo GetTensuInfo(const Reading& r, std::vector<MatchedYaku> matched) {
    const bool dealer = r.player.fan == Fan::Ton;
    TensuInfo info;
    info.mentsuComp = r.hand;
    info.machiInfo = r.machi;
    info.matchiYakuList = std::move(matched);
    if (info.IsYakuman()) {
        SetYakumanPoints(info, dealer);
        return info;
    }

    info.hanTypeList = GetHanType(r, info.matchiYakuList);
    info.hanPoint = HanType::GetHan(info.hanTypeList);
    info.fuTypeList = GetFuType(r, info.matchiYakuList);
    info.fuPoint = FuType::GetFu(info.fuTypeList);
    if (info.fuPoint == 20 && !r.IsTsumo()) {
        info.fuTypeList.push_back({"食い平和形", 10});
        info.fuPoint = 30;
    }
    SetPoints(info, dealer);
    return info;
}

}  // namespace rules
