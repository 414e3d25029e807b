#include "data/number_text.h"

#include <gtest/gtest.h>

#include <cmath>

using namespace data;

TEST(NumberText, RoundsHalvesAwayFromZero) {
    const struct {
        double value;
        const char *twoDecimals, *grouped, *floored;
    } cases[] = {
        {0, "0.00", "0", "0"},
        {3.125, "3.13", "3", "3"},
        {1.005, "1.01", "1", "1"},
        {-12.5, "-12.50", "-13", "-13"},
        {-0.004, "0.00", "0", "-1"},
        {999.995, "1000.00", "1,000", "999"},
        {6562.5, "6562.50", "6,563", "6562"},
        {-100000, "-100000.00", "-100,000", "-100000"},
        {6442450941, "6442450941.00", "6,442,450,941", "6442450941"},
        {NAN, "0.00", "0", "0"},
        {-INFINITY, "0.00", "0", "0"},
    };
    for (const auto& c : cases) {
        EXPECT_EQ(TwoDecimals(c.value), c.twoDecimals);
        EXPECT_EQ(Grouped(c.value), c.grouped);
        EXPECT_EQ(Floored(c.value), c.floored);
    }
    EXPECT_EQ(TwoDecimals(2.675f), "2.68");
    EXPECT_EQ(TwoDecimals(12345678.f), "12345678.00");
}
