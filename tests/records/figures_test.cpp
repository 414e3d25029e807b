/*
 * Checks the numbers shown on the record pages, in the tournament totals and in the rankings. The
 * fixture holds a set of counters over a fresh store; tests write counters by index, let the page
 * or totals functions derive figures, and compare the formatted text. The ranking tests at the end
 * need no store and pass rows straight to the functions.
 */
#include <gtest/gtest.h>

#include <climits>

#include "data/fresh_store.h"
#include "engine/random.h"
#include "records/ranking_point.h"
#include "records/record_items.h"
#include "records/tournament_figures.h"

using namespace records;
using Tournament = data::GetsureiKaiRecordType;

namespace {

struct Figures : testing::Test, FreshStore {
    // Initialised from the store of the base class, which is built before this member.
    data::RecordData counters = store.Statistics();

    std::string Shown(int page, std::string_view name) const {
        const RecordPages pages = ValueSetUp(counters, false);
        for (const RecordItem& item : pages[page])
            if (item.name == name) return item.GetValueString();
        // Returned as text so that a misspelt name fails the comparison and shows why.
        return "no such row";
    }
};

TEST_F(Figures, FollowFromTheCounters) {
    // Each case gives counters by index and the row they must produce. Three times INT_MAX checks
    // that the sum is wider than an int. The average rank weighs each place: (2*1 + 1*2 + 1*4) / 4
    // = 2.00. Halves round up, so 1 / 32 is 3.13 and 52500 / 8 is 6,563. A divisor of zero or less
    // gives a dash without a unit.
    const struct {
        std::vector<std::pair<int, int>> counters;
        int page;
        const char *name, *number, *unit;
    } cases[] = {
        {{{0, 1000}, {1, 200}, {2, 3}}, 0, "対局数", "1203", "回"},
        {{{0, INT_MAX}, {1, INT_MAX}, {2, INT_MAX}}, 0, "対局数", "6442450941", "回"},
        {{{3, 4}, {4, 1}}, 0, "和了率", "25.00", "％"},
        {{{3, 32}, {38, 1}}, 0, "放銃率", "3.13", "％"},
        {{{3, 4}}, 0, "和了率", "0.00", "％"},
        {{{3, -4}, {4, 1}}, 0, "和了率", " - ", ""},
        {{{5, 8000}}, 0, "平均和了点", " - ", ""},
        {{{4, 8}, {5, 52500}}, 0, "平均和了点", "6,563", "点"},
        {{{6, 48000}}, 0, "最高得点", "48,000", "点"},
        {{{24, 2}, {25, 1}, {27, 1}}, 0, "平均順位", "2.00", "位"},
        {{{24, 2}, {26, 1}}, 0, "三位率", "33.33", "％"},
        {{{58, 5}, {59, 2}, {61, 1}}, 0, "二副露率", "25.00", "％"},
        {{{62, 1}, {63, 3}}, 0, "不聴率", "66.67", "％"},
        {{{4, 2}, {66, 2}, {67, 1}}, 1, "平均ドラ枚数", "1.50", "枚"},
        {{{3, 10}, {4, 2}, {13, 1}}, 1, "副露時和了率", "10.00", "％"},
        {{{3, 8}, {40, 1}, {41, 2}, {42, 1}}, 1, "放銃3900以上率", "50.00", "％"},
        {{{75, 123400}}, 1, "連勝時合計得点", "123400", "点"},
        {{{66, 2}, {67, 1}}, 2, "ドラ", "3", "枚"},
        {{{1002, 7}}, 2, "二翻", "7", "回"},
        {{{902, 2}}, 2, "西", "2", "回"},
        {{{1105, 1}}, 2, "数え役満", "1", "回"},
        {{{1227, 9}}, 2, "七対子", "9", "回"},
        {{{1318, 1}}, 2, "国士無双十三面待ち", "1", "回"},
    };
    for (const auto& c : cases) {
        // Counters add up across rows, so leftovers of the previous case would change the next
        // one.
        counters.DeleteAllValue();
        for (const auto& [index, value] : c.counters) counters.SetKey(0, data::RecordType(index), value);
        const std::string unit = *c.unit ? std::string("<size=18>") + c.unit + "</size>" : "";
        EXPECT_EQ(Shown(c.page, c.name), c.number + unit) << c.name;
    }
}

// With no games, counts show 0 and anything divided shows a dash. The sizes are three pages for
// four players, then three for three players, whose first and last pages are two rows shorter.
TEST_F(Figures, TellNothingInAnEmptyStoreAndAreFewerForThreePlayers) {
    std::vector<std::size_t> rows;
    for (const bool isSanma : {false, true})
        for (const auto& page : ValueSetUp(counters, isSanma)) {
            rows.push_back(page.size());
            for (const RecordItem& item : page) {
                const std::string text = item.GetValueString();
                EXPECT_TRUE(text.starts_with("0<") || text == " - ") << item.name << text;
            }
        }
    EXPECT_EQ(rows, (std::vector<std::size_t>{30, 43, 70, 28, 43, 68}));
}

TEST_F(Figures, OfTheTournamentBeginWithTheFirstEventEntered) {
    for (const std::string& text : GetProfileFormatString(TotalsOfAllEvents(counters, true))) EXPECT_EQ(text, " - ");

    // The highest event id bounds the list below: it runs from the first event with data, 4, to 6.
    counters.UpdateGetsureiKaiEventIDMax(6);
    // Event 4 gets games alone, to show that the totals add events: 2 + 6 = 8 games, so the
    // average rank is 20 / 8 = 2.50. The rates per hand divide by the 40 hands of event 6, as in 9
    // / 40 = 22.50.
    counters.SetGetsureiKaiData(Tournament::kyoku, 4, 2, true);
    const int sixth[] = {6, 40, 20, 2, 1, 9, 5, 7, -1200};
    for (int type = 0; type < 9; type++) counters.SetGetsureiKaiData(Tournament(type), 6, sixth[type], true);

    EXPECT_EQ(GetProfileFormatString(TotalsOfAllEvents(counters, true)),
              (ProfileTexts{"2.50<size=18>位</size>", "8<size=18>回</size>", "37.50<size=18>％</size>",
                            "25.00<size=18>％</size>", "22.50<size=18>％</size>", "12.50<size=18>％</size>",
                            "17.50<size=18>％</size>", "-1200<size=18>点</size>"}));
    const auto events = ListedEvents(counters, true);
    // Event 5 has no data but keeps its place between 4 and 6. Titles count one less than the id,
    // so event 4 is the third.
    ASSERT_EQ(events.size(), 3u);
    EXPECT_EQ(events[0].Title(), "第3回");
    EXPECT_EQ(GetProfileFormatString(events[0].totals)[4], " - ") << "games, but no hands";
    EXPECT_EQ(events[1].totals.kyoku, 0);
    EXPECT_TRUE(ListedEvents(counters, false).empty());
}

TEST_F(Figures, AreFilledAtRandomInTheDebugModeOnly) {
    engine::Random random(1);
    for (const bool debugMode : {false, true}) {
        // Taken anew in each round, so every round is compared with the state just before it.
        const std::string local = counters.GetInheritanceString(), events = counters.GetGetsureiKaiInheritanceString();
        store.debug.debugMode = debugMode;
        counters.SetTestRecord(store.debug, random);
        counters.SetTestRecordGetsureiKai(store.debug, random, true);
        EXPECT_EQ(counters.GetInheritanceString() != local, debugMode);
        EXPECT_EQ(counters.GetGetsureiKaiInheritanceString() != events, debugMode);
    }
}

// Unknown types such as 99 and -1 have no name and fall back on the unit for counts, where 3.7 is
// cut to 3. Points round instead, -12.5 to -13. Rates are expected in percent already.
TEST(RankingTypes, HaveANameAndAUnit) {
    const struct {
        int type;
        float point;
        const char *name, *text;
    } cases[] = {
        {1, 7, "トップ回数", "7<size=18>回</size>"},  {2, 0.2534f * 100, "トップ率", "25.34<size=18>％</size>"},
        {6, 0, "平均順位", "0.00<size=18>位</size>"}, {14, -12.5f, "総合得点", "-13<size=18>点</size>"},
        {99, 3.7f, "", "3<size=18>回</size>"},        {-1, 0, "", "0<size=18>回</size>"},
    };
    for (const auto& c : cases) {
        EXPECT_STREQ(GetName(RankingType(c.type)), c.name);
        EXPECT_EQ(GetText(RankingType(c.type), c.point), c.text);
    }
}

TEST(RankingTypes, TakeTheirValueFromTheRowAndElseFromTheTotals) {
    using enum RankingType;
    const wire::OnlineRankingDto online{.kyoku = 3, .total_tensu = 500, .average_top = 0.25f, .average_rank = 2};
    const wire::GetsureiKaiRankingDto tournament{.rankAverage = 3, .totalTensu = 700};
    const wire::TblUserOnlineDto totals{
        .total_kyoku = 8, .total_top = 1, .total_second = 2, .total_hora = 4, .total_hora_tensu = 20000};
    // The row wins where it has the figure: AverageTop is its 0.25 times 100, not the 12.5 of the
    // totals. AverageRentai comes from the totals, (1 + 2) / 8, and so does Taisen, with 8 in
    // spite of the row's 3. Top stays 0 although the totals hold 1.
    const std::pair<RankingType, float> cases[] = {
        {Taisen, 8},         {AverageTop, 25}, {AverageRentai, 37.5f}, {AverageRank, 2},
        {AverageHora, 5000}, {Top, 0},         {TotalTensu, 500},      {None, 0}};
    for (const auto& [type, point] : cases) EXPECT_EQ(GetPoint(type, online, totals), point) << GetName(type);
    EXPECT_EQ(GetPoint(tournament, AverageRank), 3);
    EXPECT_EQ(GetPoint(tournament, TotalTensu), 700);
    const wire::TblUserGetsureiKaiDto hands{.total_hora = 4, .total_battle_count = 10, .total_hora_tensu = 20000};
    // Here the points are divided by the 10 hands and not by the 4 wins, unlike the 5000 above.
    // AverageTop has no games to divide by and gives 0.
    EXPECT_EQ(GetPoint(hands, AverageHora), 2000);
    EXPECT_EQ(GetPoint(hands, AverageTop), 0);
}

}  // namespace
