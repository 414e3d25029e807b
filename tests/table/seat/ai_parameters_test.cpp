#include "table/seat/ai_parameters.h"

#include <gtest/gtest.h>

#include "support/expected_error.h"

namespace table {
namespace {

using Values = std::array<AIParameterTable::AIDahaiValue, 3>;

TEST(AIParameterTable, DiscardRangesFromServerText) {
    const struct {
        const char* text;
        Values expected;
    } cases[] = {
        {"", {{{2, 4}, {1, 3}, {0, 0}}}},
        {"3,5|1,2", {{{2, 4}, {1, 3}, {0, 0}}}},
        {"3,5|x|0,1", {{{3, 5}, {1, 3}, {0, 1}}}},
        {"3,5|1,a|0,1", {{{3, 5}, {1, 3}, {0, 0}}}},
        {"3,5|1,2|0,1|4,4", {{{2, 4}, {1, 3}, {0, 0}}}},
    };
    for (const auto& c : cases) {
        AIParameterTable levels;
        levels.SetAIDahaiValue(c.text);
        EXPECT_EQ(levels.AIDahaiValues, c.expected) << c.text;
    }
}

TEST(AIParameterTable, EachLevelReadsOnlyItsOwnSwitch) {
    const auto range = [](const AIParameterTable& levels, int level) {
        const auto p = levels.GetAIParaMeters(level);
        return AIParameterTable::AIDahaiValue{p->dahaiBestValue, p->dahaiBadValue};
    };
    using V = AIParameterTable::AIDahaiValue;
    AIParameterTable levels;
    levels.SetAIDahaiValue("7,8|5,6|3,4");
    EXPECT_EQ(range(levels, 0), (V{2, 3}));
    EXPECT_EQ(range(levels, 1), (V{0, 2}));
    EXPECT_EQ(range(levels, 2), (V{0, 0}));
    levels.UseExMode = true;
    EXPECT_EQ(range(levels, 0), (V{7, 8}));
    EXPECT_EQ(range(levels, 1), (V{0, 2}));
    EXPECT_EQ(range(levels, 2), (V{3, 4}));
    EXPECT_TRUE(levels.GetAIParaMeters(2)->exMode);
    EXPECT_FALSE(levels.GetAIParaMeters(1)->exMode);
    levels.AIUsuallyChenged = true;
    EXPECT_EQ(range(levels, 1), (V{5, 6}));
    EXPECT_EQ(levels.GetAIParaMeters(3), nullptr);
    EXPECT_EQ(levels.GetAIParaMeters(-1), nullptr);
}

TEST(AIParameterTable, StandingWeighsPointsOnlyInExtendedMode) {
    const ExpectedError noRank("score error");
    AIParameters usual;
    AIParameters extended;
    extended.exMode = true;
    EXPECT_EQ(GetScoreSituation(&usual, rules::Fan::Nan, 1, 0), 0.0f);
    EXPECT_EQ(GetScoreSituation(&extended, rules::Fan::Ton, 2, 3000), 0.05f);
    EXPECT_EQ(GetScoreSituation(&extended, rules::Fan::Nan, 2, 3000), 0.5f);
    EXPECT_EQ(GetScoreSituation(nullptr, rules::Fan::Ton, -1, -1), 0.5f);
}

}  // namespace
}  // namespace table
