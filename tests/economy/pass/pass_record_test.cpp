/*
 * Checks how a pass turns points into levels, gauge texts, reward states and sums. Pass builds one
 * fixed season for given points, payment and taken rewards, and States and Items shrink the
 * results to something short enough to compare. Levels come in two sorts, normal and additional,
 * and much of the expected output depends on whether the additional ones are counted.
 */
#include "economy/pass/pass_record.h"

#include <gtest/gtest.h>

#include <limits>

#include "economy/pass/gauge.h"

namespace economy {
namespace {

constexpr int Coin = 3, Icon = 5, IconPoint = 6, Degree = 7, DegreePoint = 8;

// Three normal levels, of which the second has a choice, and two additional ones. A reward's id is its level and place.
PassRecord Pass(int rate, bool paid, const std::vector<int>& taken = {}) {
    // Reward rows hold id, season, 1 for the paid track or 0 for the free one, level, item type
    // and amount. Level rows hold season, level, the points at which it starts and a 1 for
    // additional levels.
    PassRecord pass(
        {.userData = {{42, rate, paid}},
         .battlePassRewardList = {{10, 42, 1, 1, Coin, 300},
                                  {11, 42, 0, 1, Coin, 100},
                                  {20, 42, 1, 2, Icon, 29},
                                  {21, 42, 0, 2, IconPoint, 20},
                                  {22, 42, 0, 2, DegreePoint, 20},
                                  {30, 42, 1, 3, Coin, 500},
                                  {31, 42, 0, 3, Degree, 6},
                                  {40, 42, 1, 4, Coin, 30},
                                  {41, 42, 0, 4, Coin, 10},
                                  {50, 42, 1, 5, Coin, 60},
                                  {51, 42, 0, 5, Coin, 20},
                                  {52, 42, 0, 5, IconPoint, 5}},
         .battlePassMstLevelList = {{42, 1, 20}, {42, 2, 100}, {42, 3, 250}, {42, 4, 300, 1}, {42, 5, 400, 1}}});
    for (const int id : taken) pass.battlePassGetRewardList.push_back({id});
    return pass;
}

// Of the normal levels: not yet reached, locked, ready, one of a choice, acquired.
std::string States(const PassRecord& pass) {
    std::string letters;
    for (int level = 1; level <= 3; level++) {
        if (level > 1) letters += ' ';
        // The state's number picks the letter, so the string must keep the order of the states.
        for (const PassReward& reward : pass.RewardsOf(level)) letters += ".LRoA"[int(pass.StateOf(reward))];
    }
    return letters;
}

TEST(PassRecord, PointsDecideLevelGaugeAndRewards) {
    // With 130 points, level 2 began at 100 and level 3 begins at 250, hence 30/150. At 260 the
    // gauge goes on to the additional level at 300, giving 10/50, while the home counts normal
    // levels alone and says MAX; rows stop at 3 for the same reason. Taking reward 22 locks its
    // alternative 21 for a player who has not paid, but leaves it open to one who has. The unknown
    // id 99 changes nothing.
    const struct {
        int rate;
        bool paid;
        std::vector<int> taken;
        int level, rows;
        const char *gauge, *onHome, *next, *states;
    } cases[] = {
        {0, false, {}, 0, 0, "0/20", "0/20", "1", "L. L.. L."},
        {19, true, {}, 0, 0, "19/20", "19/20", "1", ".. ... .."},
        {20, false, {}, 1, 1, "0/80", "0/80", "2", "LR L.. L."},
        {130, false, {11, 99}, 2, 2, "30/150", "30/150", "3", "LA Loo L."},
        {130, false, {22}, 2, 2, "30/150", "30/150", "3", "LR LLA L."},
        {130, true, {22}, 2, 2, "30/150", "30/150", "3", "RR RoA .."},
        {130, false, {20}, 2, 2, "30/150", "30/150", "3", "LR A.. L."},
        {260, false, {}, 3, 3, "10/50", "MAX", "3", "LR Loo LR"},
        {399, true, {10, 11, 20, 21, 22, 30, 31}, 4, 3, "99/100", "MAX", "3", "AA AAA AA"},
        {std::numeric_limits<int>::max(), true, {}, 5, 3, "MAX", "MAX", "3", "RR Roo RR"},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(one.states);
        const PassRecord pass = Pass(one.rate, one.paid, one.taken);
        EXPECT_EQ(pass.Level(), one.level);
        EXPECT_EQ(pass.ReachedRows(), one.rows);
        EXPECT_EQ(ReadGauge(pass, one.rate, true).progress, one.gauge);
        EXPECT_EQ(ReadGauge(pass, one.rate, false).progress, one.onHome);
        EXPECT_EQ(ReadGauge(pass, one.rate, true).nextLevel, one.next);
        EXPECT_EQ(States(pass), one.states);
    }
}

TEST(PassRecord, OddLevelsAreShownAsFarAsTheyAreClear) {
    PassRecord pass = Pass(120, false);
    // The rows are out of order and have gaps. Levels 1 and 2 both start at 100, so the gauge
    // would divide by a span of zero. With 600 points level 4 is reached, but there is no level 5
    // to measure towards. The points given to ReadGauge need not be those in the pass.
    pass.battlePassMstLevelList = {{42, 2, 100}, {42, 1, 100}, {42, 4, 500}, {42, 6, 900}};
    EXPECT_EQ(pass.Level(), 1) << "the last row that is reached, not the highest";
    EXPECT_EQ(ReadGauge(pass, 120, true).fill, 0) << "a level that spans no points";
    EXPECT_EQ(ReadGauge(pass, 600, true).progress, "-") << "no next level";
    EXPECT_EQ(ReadGauge(PassRecord({}), 5, true).progress, "-");

    pass.battlePassRewardList = {{11, 42, 0, 1, Coin, 100}};
    EXPECT_TRUE(pass.TracksOf(1).free.empty()) << "one track only";
}

std::vector<std::pair<int, int>> Items(const PassRewards& rewards) {
    std::vector<std::pair<int, int>> items;
    for (const PassReward& reward : rewards) items.emplace_back(reward.item_type, reward.item_volume);
    return items;
}

TEST(PassRecord, SumsByKind) {
    // Besides the paid rewards 10 and 20, this includes the 20 icon points of reward 21, locked
    // because 22 was chosen.
    EXPECT_EQ(Items(Summary(Pass(130, false, {22}).ReachedButLocked())),
              (std::vector<std::pair<int, int>>{{Coin, 300}, {IconPoint, 20}, {Icon, 29}}));
    // The coins are 300 + 500 from the normal levels. The paid coins of levels 4 and 5 are left
    // out although 999 points reach both.
    EXPECT_EQ(Items(Summary(Pass(999, false).ReachedButLocked())),
              (std::vector<std::pair<int, int>>{{Coin, 800}, {Icon, 29}}));
    EXPECT_TRUE(Pass(999, true).ReachedButLocked().empty());
    EXPECT_EQ(Pass(300, false).OverRewards(), (std::vector<OverReward>{{Coin, 10, 30, 90}}));
}

TEST(PassRecord, ThePaidExtraShowsAsPartOfTakingPart) {
    using enum wire::BattlePassRateGetType;
    // Takes the gains by value because merging changes the list in place. Paid is added to Join,
    // 10 + 5 = 15, and where there is no Join it is shown under Join's number by itself.
    const auto merged = [](PassGains gains) {
        MergePaidGain(gains);
        std::string text;
        for (const auto& gain : gains)
            text += std::to_string(int(gain.type)) + ":" + std::to_string(gain.get_rate) + " ";
        return text;
    };
    EXPECT_EQ(merged({{Join, 10}, {Paid, 5}, {Win, 20}}), "1:15 2:20 ");
    EXPECT_EQ(merged({{Paid, 5}}), "1:5 ");
}

}  // namespace
}  // namespace economy
