/*
 * Pins the MessagePack bytes that Encode writes and Decode accepts, and the text form that
 * StringFormat builds on them. Values with one exact form go through ExpectBothWays. Input that
 * others may write differently goes through Again, which reads it and writes it back, so a case
 * shows both what was understood and how it is normalised. Further tests cover left-out rows,
 * limits on depth and size, the countdown of RestData and the reasons given for unreadable texts.
 */
#include "wire/codec.h"

#include <gtest/gtest.h>

#include <limits>

#include "wire/hex.h"
#include "wire/records.h"
#include "wire/string_format.h"

namespace wire {
namespace {

using namespace std::chrono_literals;

// The expected hex passes through FromHex and ToHex to lose its blanks. A refused decode is an
// empty optional, which equals no value and so fails the second check.
template <class T>
void ExpectBothWays(T value, std::string_view hex) {
    EXPECT_EQ(ToHex(Encode(value)), ToHex(FromHex(hex)));
    EXPECT_TRUE(Decode<T>(FromHex(hex)) == value) << hex;
}

// The cases sit on both sides of each change of width. Non-negative numbers take the unsigned
// forms, so 128 is cc 80, while -128 still fits d0 and -129 needs d1.
TEST(Codec, IntegersTakeTheShortestForm) {
    const std::pair<std::int64_t, const char*> cases[] = {
        {127, "7f"},
        {128, "cc 80"},
        {255, "cc ff"},
        {256, "cd 0100"},
        {65535, "cd ffff"},
        {65536, "ce 00010000"},
        {4294967295, "ce ffffffff"},
        {4294967296, "cf 0000000100000000"},
        {-32, "e0"},
        {-33, "d0 df"},
        {-128, "d0 80"},
        {-129, "d1 ff7f"},
        {-32768, "d1 8000"},
        {-32769, "d2 ffff7fff"},
        {-2147483648, "d2 80000000"},
        {-2147483649, "d3 ffffffff7fffffff"},
        {std::numeric_limits<std::int64_t>::min(), "d3 8000000000000000"},
    };
    for (const auto& [number, hex] : cases) ExpectBothWays(number, hex);
}

TEST(Codec, FloatsSpansAndTimes) {
    ExpectBothWays(1500.f, "ca 44bb8000");
    // Spans travel as ticks of 100 ns: one hour is 36,000,000,000, or 0x861c46800.
    ExpectBothWays(TimeSpan(1h), "cf 0000000861c46800");
    // Times take the smallest of three forms: 32 bits for whole seconds below 2^32, 64 bits for
    // seconds below 2^34 with the nanoseconds in the upper 30 bits, and 96 bits for the rest. For
    // 1500 ms, 500,000,000 shifted by two gives 0x77359400 above second 1; -500 ms becomes second
    // -1 plus 500,000,000 ns.
    ExpectBothWays(UtcTime(4294967295s), "d6ff ffffffff");
    ExpectBothWays(UtcTime(4294967296s), "d7ff 0000000100000000");
    ExpectBothWays(UtcTime(1500ms), "d7ff 7735940000000001");
    ExpectBothWays(UtcTime(-500ms), "c70cff 1dcd6500 ffffffffffffffff");
    ExpectBothWays(UtcTime(17179869184s), "c70cff 00000000 0000000400000000");
}

TEST(Codec, HeadersGrowWithTextsAndLists) {
    const std::pair<std::size_t, const char*> texts[] = {
        {31, "bf"}, {32, "d920"}, {256, "da0100"}, {65536, "db00010000"}};
    for (const auto& [length, head] : texts)
        ExpectBothWays(Text(std::string(length, 'a')), head + ToHex(std::string(length, 'a')));
    const std::pair<std::size_t, const char*> lists[] = {{15, "9f"}, {16, "dc0010"}, {65536, "dd00010000"}};
    // A zero takes one byte, hence two digits per element after the header.
    for (const auto& [length, head] : lists)
        ExpectBothWays(List<int>(std::vector<int>(length)), head + std::string(2 * length, '0'));
}

TEST(Codec, ReadsWhatOthersWrote) {
    constexpr std::string_view refused;
    // Missing elements take the value of a fresh record, so 92 c0 05 grows to five elements with
    // three empty lists; surplus ones are dropped. Nil is kept where a field may be absent but
    // refused for a plain integer. One bad row refuses the whole record, and so does a length that
    // the bytes behind it cannot fill.
    const struct {
        const char* what;
        std::string (*again)(std::string_view);
        const char* sent;
        std::string_view understood;
    } cases[] = {
        {"short array", Again<PaifuJson>, "92 c0 05", "95 c0 05 90 90 90"},
        {"empty array", Again<UserData>, "90", "95 ff ff ff ff ff"},
        {"short array, float default", Again<BattlePassJson>, "91 a0", "99 a0 c0c0c0c0c0c0c0 ca3f99999a"},
        {"nil over a list", Again<PaifuJson>, "94 c0 05 c0 90", "95 c0 05 c0 90 90"},
        {"nil over a record", Again<UserOnlineJson>, "92 c0 c0", "92 c0 c0"},
        {"nil over a number that may be missing", Again<WeeklyChallengeJson>, "95 c0c090c0 c0", "97 c0c090c0 c0 0000"},
        {"missing rows", Again<LegalTextJson>, "92 c0 94 c0 9101 c0 c0", "92 c0 94 c0 9201c0 c0 c0"},
        {"missing text in a list", Again<MstSaleWeeklyDto>, "94 000000 92c0a0", "95 000000 92c0a0 c0"},
        {"extra elements of every kind", Again<LegalTextJson>,
         "92 c0 92 dc0010 01 a0 c0 c3 e0 cfffffffffffffffff cb0000000000000000 d90141 c40100 c5000100 c7010500 d40500 "
         "d8 05 00000000000000000000000000000000 81a16b9101 de00010102 dd00000001c0 9102",
         "92 c0 92 9201a0 9202c0"},
        {"unused key", Again<ProductsMpo>, "92 9201a161 90", "92 c0 90"},
        {"wide forms", Again<RestoreJson>, "dd00000002 db0000000178 d30000000000000001", "92 a178 01"},
        {"integer and double as floats", Again<TicketJson>, "93 c0 cd05dc cb4000000000000000",
         "9b c0 ca44bb8000 ca40000000 ca00000000 000000000000 90"},
        {"unnamed enumeration value", Again<BattlePassRateGetDto>, "91 63", "92 63 00"},
        {"nil", Again<UserJson>, "c0", "c0"},
        {"empty", Again<UserJson>, "", refused},
        {"cut", Again<UserJson>, "93 c0 93 a3 6162", refused},
        {"map as record", Again<UserJson>, "81 00 c0", refused},
        {"nil as integer", Again<RestoreJson>, "92 c0 c0", refused},
        {"nil in a list of integers", Again<IconJson>, "93 c0 c0 91c0", refused},
        {"float as integer", Again<RestoreJson>, "92 c0 ca3f800000", refused},
        {"integer beyond 32 bits", Again<RestoreJson>, "92 c0 ce80000000", refused},
        {"span beyond 63 bits", Again<TimeTicketDto>, "91 cf8000000000000000", refused},
        {"integer as bool, in one row", Again<ManagerJson>, "92 c0 92 91c3 9101", refused},
        {"integer as text", Again<RestoreJson>, "91 01", refused},
        {"other extension as time", Again<InductionData>, "93 0000 d60100000000", refused},
        {"time beyond the calendar", Again<InductionData>, "93 0000 c70cff 00000000 7fffffffffffffff", refused},
        {"false length of a list", Again<NewsJson>, "92 c0 ddffffffff 90", refused},
        {"false length of a text", Again<NewsJson>, "91 dbffffffff 61", refused},
        {"false length of an extra map", Again<RestoreJson>, "93 c0 00 dfffffffff 00", refused},
        {"the byte that is never used", Again<RestoreJson>, "93 c0 00 c1", refused},
    };
    for (const auto& [what, again, sent, understood] : cases)
        EXPECT_EQ(ToHex(again(FromHex(sent))), ToHex(FromHex(understood))) << what;
}

TEST(Codec, MissingRowsAreLeftOutButKeepTheirPositions) {
    // The nil in the middle is not stored as a row, so the size is 2, yet position 2 still finds
    // the 9. The position of a nil and one past the end both give a null pointer.
    const auto days = Decode<List<GamePlayDataDto>>(FromHex("93 920007 c0 920009")).value();
    ASSERT_EQ(days.size(), 2u);
    EXPECT_EQ(days.AtPosition(0)->freeDayMax, 7);
    EXPECT_EQ(days.AtPosition(1), nullptr);
    EXPECT_EQ(days.AtPosition(2)->freeDayMax, 9);
    EXPECT_EQ(days.AtPosition(3), nullptr);
}

TEST(Codec, WhatIsAddedToANullValueTravels) {
    MstSaleWeeklyDto sale;
    // The list starts as nil; emplace_back makes it a real list and += a real text, while the
    // untouched neighbour stays c0.
    sale.titles.emplace_back() += "a";
    EXPECT_EQ(Encode(sale), FromHex("95 000000 91a161 c0"));
}

TEST(Codec, SkipsAnElementOfAnyDepth) {
    // RestoreJson has two keys, so the third element is skipped: a million arrays nested around a
    // zero. Recursion would need a stack frame for each level.
    const std::string deep = FromHex("93 c0 07") + std::string(1'000'000, '\x91') + '\0';
    EXPECT_EQ(ToHex(Again<RestoreJson>(deep)), "92c007");
}

std::string ArrayOf(std::size_t count, std::string_view element) {
    Writer head;
    head.Array(count);
    std::string bytes = head.Take();
    while (count-- > 0) bytes += element;
    return bytes;
}

TEST(Codec, RefusesWhatWouldFillTheMemory) {
    const std::string reply = FromHex("92 c0"), row = FromHex("90");
    // Exactly mostRows passes and one more fails. In the third case each inner list is at the
    // limit, but twenty of them together are refused. The text fails because its header takes the
    // encoded whole past mostBytes.
    EXPECT_TRUE(Decode<LegalTextJson>(reply + ArrayOf(mostRows, row)));
    EXPECT_FALSE(Decode<LegalTextJson>(reply + ArrayOf(mostRows + 1, row)));
    EXPECT_FALSE(Decode<SpecialRankingJson>(reply + ArrayOf(20, reply + ArrayOf(mostRows, row))));
    EXPECT_FALSE(Decode<Text>(Encode(Text(std::string(mostBytes, 'a')))));
}

TEST(RestData, CountsDownFromTheArrival) {
    // Arrival is at 1000, so at 1030 thirty seconds are gone: 100 leaves 70 and two minutes leave
    // 90. The rest does not fall below 0.
    const RestData arrived{1000};
    EXPECT_EQ(arrived.GetRest(100, 1030), 70);
    EXPECT_EQ(arrived.GetRest(2min, 1030), 90);
    EXPECT_EQ(arrived.GetRest(100, 1150), 0);
    EXPECT_EQ(arrived.GetRest(-5, 1000), 0);
}

TEST(StringFormat, KnownTexts) {
    const std::pair<const char*, const char*> cases[] = {{"", "AwA="}, {"90", "mwAA"}, {"91c0", "m3gAAA=="}};
    for (const auto& [hex, text] : cases) {
        EXPECT_EQ(StringFormat::BytesToString(FromHex(hex)), text);
        EXPECT_EQ(ToHex(StringFormat::StringToBytes(text)), hex);
    }
    // Gives the same byte as mwAA above, so two different texts can hold equal contents.
    EXPECT_EQ(ToHex(StringFormat::StringToBytes("AQEA/v+Q")), "90") << "stored without compression";
}

TEST(StringFormat, KeepsARecord) {
    const InductionData shown{.eventId = 12, .eventIdCount = 3, .lastOpenDataTime = UtcTime(1'700'000'000'250ms)};
    EXPECT_EQ(Encode(StringFormat::Deserialize<InductionData>(StringFormat::Serialize(shown))), Encode(shown));
    const std::string large(100'000, 'x');
    EXPECT_EQ(StringFormat::StringToBytes(StringFormat::BytesToString(large)), large);
}

TEST(StringFormat, SaysWhyATextHoldsNoRecord) {
    // AwA= is well formed but stands for no bytes, so it needs a reason just as the damaged texts
    // do.
    for (const char* text : {"", "AwA=", "mwA", "mw!A", "m===", "mw=A", "////"}) {
        std::string problem;
        EXPECT_FALSE(StringFormat::Deserialize<InductionData>(text, &problem)) << text;
        EXPECT_NE(problem, "") << text;
    }
    // Equal bytes pack tightly, so the limit has to hold for the unpacked size. StringToBytes
    // reports by throwing, Deserialize by an empty result and the problem text.
    const std::string bomb = StringFormat::BytesToString(std::string(mostBytes + 1, '\0'));
    EXPECT_THROW(StringFormat::StringToBytes(bomb), Malformed);
}

}  // namespace
}  // namespace wire
