#include "rules/hora.h"

#include <algorithm>

#include "rules/debug_log.h"
#include "rules/first_turn.h"
#include "rules/furiten.h"
#include "rules/hai_utility.h"
#include "rules/tensu.h"

namespace rules {

static constexpr const char* noYaku = "役がないと和了できません";
static constexpr const char* twoHanNeeded = "二翻縛りで和了できません";

static const char* Refusal(Furiten furiten) {
    switch (furiten) {
        case Furiten::None:
            return "";
        case Furiten::Dahai:
            return "アガリ牌を捨てているため\nロンできません";
        case Furiten::Reach:
            return "リーチ後の見逃しでロンできません";
        case Furiten::Doujun:
            return "同順のフリテンでロンできません";
    }
    return "フリテンでロンできません";
}

static bool Holds(const Mentsu& m, const HaiData* tile) {
    return std::ranges::find(m.HaiList(), tile) != m.HaiList().end();
}

static void Replace(Mentsu& m, HaiData* from, HaiData* to) {
    std::ranges::replace(m.hai, from, to);
    if (m.identifierHai == from) m.identifierHai = to;
}

// A discard opens the meld that it completes. Where another concealed meld could have taken it just as well,
// a triplet leaves it to that one and stays concealed.
static void OpenWinningMeld(MentsuComp& comp) {
    HaiData* last = comp.Last();
    std::vector<Mentsu> melds(comp.AllMentsu().begin(), comp.AllMentsu().end());
    const auto couldTake = [last](const Mentsu& m) {
        return !m.isOpen && m.nakiType <= NakiType::AfterNakiPass && Find(m.HaiList(), last->id);
    };
    auto opened = std::ranges::find_if(melds, [&](const Mentsu& m) { return couldTake(m) && Holds(m, last); });
    if (opened == melds.end()) return;
    if (opened->Is(MentsuType::Kotsu)) {
        const auto other =
            std::ranges::find_if(melds, [&](const Mentsu& m) { return !m.Is(MentsuType::Kotsu) && couldTake(m); });
        if (other != melds.end()) {
            HaiData* tile = Find(other->HaiList(), last->id);
            Replace(*other, tile, last);
            Replace(*opened, last, tile);
            opened = other;
        }
    }
    opened->isOpen = true;
    comp = MentsuComp(melds, last);
}

// Of two readings of equal value the one whose wait the drawn tile really completes is shown.
static bool FitsWait(const TensuInfo& info) {
    const auto drawnInto = [&](MentsuSpan melds) {
        return std::ranges::any_of(melds, [&](const Mentsu& m) {
            return !m.isOpen && m.nakiType <= NakiType::AfterNakiPass && Holds(m, info.mentsuComp.Last());
        });
    };
    const MentsuComp& hand = info.mentsuComp;
    const auto has = [&](MachiType type) { return !info.machiInfo[std::size_t(type)].empty(); };
    if (has(MachiType::Tanki) && hand.Janto() && drawnInto({hand.Janto(), 1})) return true;
    if ((has(MachiType::Penchan) || has(MachiType::Kanchan) || has(MachiType::Ryanmen)) &&
        drawnInto(hand.ShuntsuList()))
        return true;
    return has(MachiType::Shanpon) && drawnInto(hand.KotsuList());
}

static bool IsParenchan(const Match& match, const Seat& player, const TensuInfo& info) {
    if (player.fan != Fan::Ton || !match.settingValues.IsOn(SettingType::Local_Parenchan)) return false;
    if (match.watchingRecord) return match.recordTellsParenchan && info.manganType != ManganType::Yakuman;
    return match.renchanOyaCount > 6;
}

// For the debug panel: all waits and all readings that count.
static std::string Describe(const MachiInfoSet& waits) {
    std::string text;
    for (int type = 0; type < machiTypeLength; type++) {
        if (waits[std::size_t(type)].empty()) continue;
        text += GetName(MachiType(type));
        for (const MachiInfo& wait : waits[std::size_t(type)])
            for (const HaiData* hai : wait.hai) text += std::string(" ") + ToString(hai->haiName);
        text += "\n";
    }
    return text;
}

static std::string Describe(const TensuInfo& info) {
    std::string text = info.mentsuComp.Print();
    for (const FuType& line : info.fuTypeList) text += Print(line) + "\n";
    text += "計" + std::to_string(info.fuPoint) + "符\n";
    for (const HanType& line : info.hanTypeList) text += Print(line) + "\n";
    return text + "計" + std::to_string(info.hanPoint) + "翻\n計" + std::to_string(info.point) + "点\n\n";
}

static Hora Judge(const Match& match, const Seat& player, HaiSpan haiList, HaiData* last, AgariType agariType,
                  const std::vector<MentsuComp>* splits, bool simulation, bool opened) {
    const CombSearchType type = simulation && player.lightSearch ? CombSearchType::Light : CombSearchType::Full;
    std::vector<MentsuComp> comps;
    if (!splits) {
        comps = GetAllMentsuComp(haiList, player.furo, last, type);
        splits = &comps;
    }
    if (splits->empty()) return {};

    Hora result;
    MachiList allWaits;
    if (!simulation) allWaits = GetMachiList(match.models, haiList, player.furo, last, type);
    const Furiten furiten = IsFuriten(match, last, player, agariType, allWaits);
    if (furiten != Furiten::None) return {{}, Refusal(furiten)};

    const SettingValues& rules = match.settingValues;
    const bool twoHan = rules.IsOn(SettingType::HanShibari) && match.honba >= 5;
    std::string log;
    int counted = 0;
    for (MentsuComp comp : *splits) {
        const MachiInfoSet waits = GetMachiInfoSet(GetMentsuCompMachiList(comp));
        if (debugLog) log += Describe(waits);
        if (agariType == AgariType::Ron) OpenWinningMeld(comp);

        const Reading reading{match, player, comp, waits, agariType, simulation, opened};
        std::vector<MatchedYaku> matched = GetMatchYaku(reading);
        if (matched.empty()) {
            result.error = noYaku;
            continue;
        }
        if (twoHan && matched.size() == 1 && matched.front().han == 1) {
            result.error = twoHanNeeded;
            continue;
        }
        TensuInfo info = GetTensuInfo(reading, std::move(matched));
        if (IsParenchan(match, player, info)) {
            if (info.IsYakuman())
                info.hanTypeList.push_back({GetName(YakuManName::Parenchan), HanType::YakumanHan});
            else
                info = GetTensuInfo(reading, {Matched(YakuManName::Parenchan)});
        }
        if (debugLog) log += "No." + std::to_string(++counted) + "\n" + Describe(info);
        const std::int64_t gain =
            result ? info.GetPriorityValue() - result.tensuInfo->GetPriorityValue() : std::int64_t(1);
        if (gain > 0 || (gain == 0 && FitsWait(info))) result.tensuInfo = std::move(info);
    }
    if (debugLog) debugLog(player.playerName + "\n" + log);
    if (result) result.tensuInfo->allMachiInfo = std::move(allWaits);
    return result;
}

Hora IsHora(const Match& match, Seat& player, HaiSpan haiList, HaiData* last, AgariType agariType) {
    player.agariType = agariType;
    return Judge(match, player, haiList, last, agariType, nullptr, false, false);
}

std::optional<TensuInfo> SimulateHora(const Match& match, const Seat& player, HaiSpan haiList, HaiData* last,
                                      bool opened, const std::vector<MentsuComp>* mentsuCompList) {
    return Judge(match, player, haiList, last, AgariType::Tsumo, mentsuCompList, true, opened).tensuInfo;
}

std::optional<TensuInfo> ShisanPuto(const Match& match, Seat& player) {
    if (!match.settingValues.IsOn(SettingType::Local_ShisanPuto) || !player.tsumo || !IsFirstDraw(match, player))
        return {};
    const HaiList hand = player.GetAllTeHai();
    if (!Kotsu::Find(hand).empty() || !Tatsu::Find(hand).empty()) return {};
    const MentsuList pairs = Toitsu::Find(hand);
    if (pairs.size() != 1) return {};

    player.agariType = AgariType::Tsumo;
    const MentsuComp comp(pairs, player.tsumo);
    return GetTensuInfo({match, player, comp, {}, AgariType::Tsumo}, {Matched(YakuManName::ShisanPuto)});
}

}  // namespace rules
