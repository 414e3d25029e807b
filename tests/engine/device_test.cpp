#include "engine/device.h"

#include <gtest/gtest.h>

TEST(Device, NamesTheLanguageOfALocale) {
    const struct {
        const char *language, *country, *name;
    } cases[] = {
        {"ja", "JP", "Japanese"}, {"en", "", "English"}, {"zh", "TW", "ChineseTraditional"},
        {"zh", "", "Chinese"},    {"C", "", "Unknown"},  {"", "", "Unknown"},
    };
    for (const auto& c : cases) EXPECT_EQ(engine::LanguageName(c.language, c.country), c.name);
}
