#include "table/view/winning_hand.h"

#include <gtest/gtest.h>

#include "table/view/text_effect.h"
#include "table/view/written_win.h"

namespace table {
namespace {

std::string Name(const rules::HaiData& hai) {
    return std::to_string(hai.isAka ? 0 : hai.number + (hai.haiType == rules::HaiType::Sangen ? 4 : 0)) +
           "mpszz"[int(hai.haiType)];
}

// 2m3m_ 4p4p-, a stacked tile after +, dora in brackets.
std::string Told(const std::vector<HandColumn>& columns) {
    std::string text;
    for (const HandColumn& column : columns) {
        if (column.begins && !text.empty()) text += " ";
        text += Name(*column.hai[0]);
        if (column.sideways) text += "-";
        if (column.hai.size() > 1) text += "+" + Name(*column.hai[1]);
        if (column.dora) text += "(" + std::to_string(column.dora) + ")";
    }
    return text;
}

struct LaidCase {
    const char *hand, *dora, *ura, *laid;
};

TEST(WinningHand, IsLaidOutMeldByMeldWithTheWinningTileApart) {
    const LaidCase cases[] = {
        // The winning tile completes the wait that was counted, whichever equal tile it was: the open one for pinfu,
        {"3455m456p789s123s ron=5m", "9p", "", "4p5p6p 1s2s3s 7s8s9s 5m5m 3m4m 5m"},
        // and the single tile where that gives more.
        {"3455m (222p) (777s) (444s) ron=5m", "9p", "", "3m4m5m 5m 2p2p2p- 4s4s4s- 7s7s7s- 5m"},
        {"23m11z (5555z) (222+2p) (678s) ron=1m", "1p", "", "1z1z 2m3m 2p(1)2p(1)2p-+2p(2) 5z5z5z5z- 8s7s6s- 1m"},
        // With three players the tile points past the empty chair.
        {"99m55p111z (222p) (777s) ron=5p Sanma=1", "9p", "", "1z1z1z 9m9m 5p5p 2p2p-2p 7s7s-7s 5p"},
        {"234067m34p678m22s ron=0p riichi", "3m", "1s", "2m3m4m(1) 0m(1)6m7m 6m7m8m 2s(1)2s(1) 3p4p 0p(1)"},
        {"1133m4466p7799s1z ron=1z", "9m", "", "1m(1)1m(1) 3m3m 4p4p 6p6p 7s7s 9s9s 1z 1z"},
        {"19m19p19s1234567z ron=1m", "9m", "", "1m(1)9m1p9p1s9s1z2z3z4z5z6z7z 1m(1)"},
    };
    for (const LaidCase& c : cases) {
        WrittenWin win(c.hand, c.dora, c.ura);
        EXPECT_EQ(Told(LayOutHand(*win.result.winners[0].winner)), c.laid) << c.hand;
    }
}

std::string Told(const std::vector<ResultLine>& lines) {
    std::string text;
    for (const ResultLine& line : lines) text += line.name + "|" + line.value + " ";
    return text;
}

TEST(WinningHand, ListsWhatItIsWorth) {
    const auto lines = [](const char* hand, int honba, int tsumibou, int kyotaku) {
        WrittenWin won(hand);
        won.result.honba = honba;
        won.result.winners[0].tsumibouPlus = tsumibou;
        won.result.winners[0].kyotakuPlus = kyotaku;
        return Told(ResultLines(won.result, won.result.winners[0]));
    };
    EXPECT_EQ(lines("234567m345p678s2s ron=2s", 0, 0, 0), "断公九|1翻 ");
    EXPECT_EQ(lines("234567m345p678s2s ron=2s dora=1s", 2, 600, 2000),
              "断公九|1翻 ドラ2|2翻 | リー棒 2本|+2000点 積み棒 2本|+600点 ");
    EXPECT_EQ(lines("234567m340p678s2s ron=2s", 1, 1000, 0), "断公九|1翻 ドラ|1翻 | 積み棒 1本|+1000点 ");
    EXPECT_EQ(lines("234567m345p678s2s ron=2s", 2, 0, 0), "断公九|1翻 ") << "another winner takes them";
    EXPECT_EQ(lines("111222333444z5z tsumo=5z WYakuman_Daisushi=1", 0, 0, 0),
              "四暗刻|役満 字一色|役満 大四喜|ダブル役満 ");
}

TEST(WinEffect, GrowsWithTheHand) {
    const auto index = [](const char* word, const char* hand, bool gameEffect = true) {
        const WrittenWin win(hand);
        return TextEffectController::GetMultiIndex(word, &*win.hora.tensuInfo, gameEffect);
    };
    const char *small = "234567m345p678s2s ron=2s", *ippatsu = "234567m345p678s2s ron=2s riichi ippatsu",
               *great = "123456789m1122p ron=2p riichi ippatsu dora=9p9p9p";
    EXPECT_EQ(index("ron", small), 0);
    EXPECT_EQ(index("ron", ippatsu), 1);
    EXPECT_EQ(index("ron", great), 2) << "the limit counts before the moment";
    EXPECT_EQ(index("tsumo", small), 3);
    EXPECT_EQ(index("tsumo", ippatsu), 4);
    EXPECT_EQ(index("tsumo", great), 5);
    EXPECT_EQ(index("ron", great, false), -1);
    EXPECT_EQ(index("reach", great), -1);
    EXPECT_EQ(TextEffectController::GetMultiIndex("ron", nullptr, true), -1);
}

}  // namespace
}  // namespace table
