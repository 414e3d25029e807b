#include "guide/help/yaku_list.h"

#include <gtest/gtest.h>

#include <map>
#include <set>

#include "rules/judged_hand.h"

namespace {

using namespace guide;

std::vector<HelpHaiModels> Groups(const HelpHaiModels& tiles) {
    std::vector<HelpHaiModels> groups(1);
    for (const HelpHaiModel& tile : tiles) {
        if (tile.id >= 0)
            groups.back().push_back(tile);
        else if (!groups.back().empty())
            groups.emplace_back();
    }
    return groups;
}

std::string Written(const HelpHaiModels& tiles) {
    std::vector<rules::HaiData> hai;
    for (const HelpHaiModel& tile : tiles) hai.push_back(GetIHai(tile));
    rules::HaiList list;
    for (rules::HaiData& tile : hai) list.push_back(&tile);
    return Text(list);
}

struct Example {
    std::string concealed, calls, last;
    bool open = false;

    // A hand as it is drawn: concealed tiles, calls, the winning tile.
    explicit Example(const std::vector<HelpHaiModels>& groups)
        : concealed(Written(groups.front())), last(Written(groups.back())) {
        for (std::size_t i = 1; i + 1 < groups.size(); i++) {
            const bool closed = std::ranges::none_of(groups[i], &HelpHaiModel::naki);
            calls += closed ? " [" + Written(groups[i]) + "]" : " (" + Written(groups[i]) + ")";
            open |= !closed;
        }
    }

    // The situation ends in "ron" or "tsumo".
    std::string Line(const std::string& situation) const { return concealed + calls + " " + situation + "=" + last; }
};

std::string HanOf(const std::optional<rules::TensuInfo>& info, const std::string& yaku) {
    if (!info) return "-";
    const auto line = std::ranges::find(info->hanTypeList, yaku, &rules::HanType::name);
    return line == info->hanTypeList.end() ? "-" : Print(*line).substr(yaku.size() + 1);
}

// What an example needs beside its tiles, and the yaku's name in a result where that is another.
struct Needs {
    std::string situation = "ron", name = {};
};
const std::map<std::string, Needs> needs = {
    {"門前清自摸", {"tsumo", "門前自摸"}},
    {"立直", {"riichi ron"}},
    {"一発", {"riichi ippatsu ron"}},
    {"南", {"seat=S ron"}},
    {"西", {"seat=W ron"}},
    {"北", {"seat=N ron"}},
    {"嶺上開花", {"rinshan tsumo"}},
    {"海底撈月", {"last tsumo"}},
    {"河底撈魚", {"last ron"}},
    {"ダブル立直", {"double-riichi ron"}},
    {"連風牌", {"seat=E ron", "東"}},
    {"天和", {"seat=E first tsumo"}},
    {"地和", {"first tsumo"}},
    {"人和", {"Local_Renho=1 first ron"}},
    {"四暗刻", {"tsumo"}},
    {"四暗刻単騎", {"WYakuman_SuankoTanki=1 ron"}},
    {"大四喜", {"WYakuman_Daisushi=1 ron"}},
    {"純正九蓮宝燈", {"WYakuman_JunseiChurenpohtoh=1 ron", "純正九蓮宝燈"}},
    {"国士無双十三面待ち", {"WYakuman_KokushimusoJusanmenmachi=1 ron"}},
    {"一色三順", {"Local_IsoSanshun=1 ron"}},
    {"三連刻", {"Local_Sanrenko=1 ron"}},
    {"四連刻", {"Local_Surenko=1 ron"}},
    {"大車輪", {"Local_Daisharin=1 ron"}},
    {"八連荘", {"Local_Parenchan=1 seat=E wins=7 ron"}},
    {"十三不塔", {"first tsumo"}},
};
const std::set<std::string> noHands = {"槍槓", "ドラ", "裏ドラ", "槓ドラ", "槓裏ドラ", "流し満貫", "赤牌"};

std::string Judged(const HelpYakuModel& row, const Example& example) {
    const Needs need = needs.contains(row.kanjiName) ? needs.at(row.kanjiName) : Needs{};
    JudgedHand hand(example.Line(need.situation));
    hand.match.settingValues[rules::SettingType::Local_ShisanPuto] = rules::ON;
    const auto won = hand.Judge().tensuInfo;
    return HanOf(won ? won : ShisanPuto(hand.match, hand.seat), need.name.empty() ? row.kanjiName : need.name);
}

TEST(YakuList, EveryHandWinsWithItsYakuAndItsHan) {
    const std::vector<HelpYakuModel> rows = LoadHelpYakuModel();
    ASSERT_EQ(rows.size(), 61u);
    for (const HelpYakuModel& row : rows) {
        if (noHands.contains(row.kanjiName)) continue;
        const Example example(Groups(row.helpHaiModelList));
        const std::string han = example.open ? row.furoInfo : row.menzenInfo;
        EXPECT_NE(han, "-") << row.kanjiName;
        EXPECT_EQ(Judged(row, example), han) << row.kanjiName;
    }
}

// The other column: a closed example has its first meld called, an open one takes its calls into the hand.
TEST(YakuList, TheHanOfAShapeHoldClosedAndOpen) {
    const std::set<std::string> noOtherForm = {"七対子", "三槓子", "国士無双", "四槓子"};
    for (const HelpYakuModel& row : LoadHelpYakuModel()) {
        const std::string& name = row.kanjiName;
        if (noHands.contains(name) || needs.contains(name) || noOtherForm.contains(name)) continue;
        std::vector<HelpHaiModels> groups = Groups(row.helpHaiModelList);
        HelpHaiModels& concealed = groups.front();
        const bool wasOpen = Example(groups).open;
        for (; groups.size() > 2; groups.erase(groups.begin() + 1))
            concealed.insert(concealed.end(), groups[1].begin(), groups[1].end());
        if (!wasOpen) {
            HelpHaiModels call(concealed.begin(), concealed.begin() + 3);
            call[0].naki = true;
            concealed.erase(concealed.begin(), concealed.begin() + 3);
            groups.insert(groups.begin() + 1, call);
        }
        EXPECT_EQ(Judged(row, Example(groups)), wasOpen ? row.menzenInfo : row.furoInfo) << name;
    }
}

TEST(YakuList, WhatIsNoHandShowsWhatItsTextSays) {
    std::map<std::string, std::vector<HelpHaiModels>> shown;
    for (const HelpYakuModel& row : LoadHelpYakuModel()) shown[row.kanjiName] = Groups(row.helpHaiModelList);
    const TestMatch match;
    for (const char* name : {"ドラ", "裏ドラ", "槓ドラ", "槓裏ドラ"}) {
        const auto lastTurned = std::ranges::find_if(shown[name].front(), &HelpHaiModel::reverse) - 1;
        EXPECT_EQ(DoraToDoraHyouji(match, GetIHai(*lastTurned))->id, GetIHai(shown[name].back().at(0)).id) << name;
    }
    for (const HelpHaiModels& river : shown["流し満貫"])
        for (const HelpHaiModel& tile : river) EXPECT_TRUE(IsYaochu(GetIHai(tile)));
    EXPECT_EQ(Written(shown["赤牌"].at(0)), "0m0p0s");
    EXPECT_EQ(Written(shown["槍槓"].at(0)), "2222s");
}

TEST(YakuList, ADamagedEntryIsReadAsFarAsItGoes) {
    const HelpYakuModel row = ReadYakuRow("a^b^c^d^e^x,1,0__8_12,yes_16,0,2,9,9");
    EXPECT_EQ(row.helpHaiModelList, (HelpHaiModels{{0, true, false}, {8}, {12, true}, {16, false, true}}));
}

TEST(YakuList, GapsAddUpAndOnlyAnAddedKanIsStacked) {
    std::string seen;
    for (const HelpHaiColumn& column : ToColumns(ReadTiles("1'2'm  33'3'3p 0s ")))
        seen += std::to_string(column.padding) + ":" + Written(column.tiles) + " ";
    EXPECT_EQ(seen, "0:1m 0:2m 20:3p 0:33p 0:3p 10:0s ");
}

}  // namespace
