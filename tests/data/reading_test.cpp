#include "data/reading.h"

#include <gtest/gtest.h>

#include "data/date_time.h"

using namespace std::chrono;

TEST(Reading, TakesWholeNumbersOnly) {
    EXPECT_EQ(data::ReadInt("05"), 5);
    EXPECT_EQ(data::ReadInt(" +12\n"), 12);
    EXPECT_EQ(data::ReadInt("-2147483648"), -2147483647 - 1);
    for (const char* text : {"", " ", "+", "+-5", "--5", "1.5", "12a", "1 2", "2147483648", "\xE3\x81\x82"})
        EXPECT_FALSE(data::ReadInt(text)) << text;
}

TEST(Reading, KeepsEmptyPieces) {
    using Texts = std::vector<std::string_view>;
    EXPECT_EQ(data::Split("", "^", 9), Texts{""});
    EXPECT_EQ(data::Split("^a^", "^", 9), (Texts{"", "a", ""}));
    EXPECT_EQ(data::Split("1^2^3^4", "^", 2).size(), 3u) << "one more than accepted tells that there are too many";
}

TEST(DateTime, TakesEveryFormThatDevicesWrite) {
    const data::DateTime moment = local_days{2024y / March / 5} + 7h + 8min + 9s;
    EXPECT_EQ(data::ToText(moment), "2024/03/05 7:08:09");
    for (const char* text : {"2024/03/05 7:08:09", "2024-03-05 07:08:09", "2024-03-05T07:08:09"})
        EXPECT_EQ(data::ReadDateTime(text), moment) << text;
    EXPECT_EQ(data::ReadDateTime(data::ToText(data::UnsetDateTime)), data::UnsetDateTime);
    for (const char* text : {"", "2024/03/05", "2023/02/29 1:00:00", "2024/03/05 24:00:00", "2024/03/05 7:08:09 PM",
                             "0000/01/01 0:00:00", "2024/13/05 7:08:09", "24/03/05 7:08:09"})
        EXPECT_FALSE(data::ReadDateTime(text)) << text;
    for (const auto& [time, unixTime] : {std::pair(1999ms, 1), std::pair(-1999ms, -1)})
        EXPECT_EQ(data::ToUnixTime(std::chrono::system_clock::time_point(time)), unixTime);
}
