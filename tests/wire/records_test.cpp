/*
 * Puts the rows of everyRecord through encoding, decoding and damage, compares the table with the
 * record headers in the source tree, and checks which keys feed the nested seasons. The table
 * supplies the functions and expected bytes; Numbered makes records whose values reveal their
 * keys.
 */
#include "wire/records.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <random>
#include <sstream>

#include "wire/hex.h"

namespace wire {
namespace {

TEST(Records, FreshOnesHaveTheKnownBytes) {
    for (const RecordCase& record : everyRecord) {
        const std::string known = FromHex(record.freshHex), filled = record.filled(2);
        EXPECT_EQ(ToHex(record.fresh()), ToHex(known));
        EXPECT_EQ(ToHex(record.again(known)), ToHex(known));
        // Defaults are often alike, so only the filled record would show two fields that are
        // written under each other's keys.
        EXPECT_EQ(ToHex(record.again(filled)), ToHex(filled));
    }
}

TEST(Records, EveryOneOfTheHeadersIsKnown) {
    using std::filesystem::path;
    // The assets entry beside the program is resolved through links, so its parent is the source
    // tree even if the program lies elsewhere.
    const path source = canonical(canonical(path("/proc/self/exe")).parent_path() / "assets").parent_path();
    std::stringstream known;
    known << std::ifstream(source / "tests/wire/records.h").rdbuf();
    std::size_t records = 0;
    for (const auto& header : std::filesystem::directory_iterator(source / "src/wire")) {
        const path name = header.path().filename();
        if (name == "hub_calls.h") continue;  // arguments of calls, which the tests of the hub know
        std::ifstream lines(header.path());
        std::string record;
        for (std::string line; std::getline(lines, line);) {
            // Keeps UserDto from a line such as struct UserDto {. A Keys line is credited to the
            // struct seen last.
            if (line.starts_with("struct ")) record = line.substr(7, line.find(' ', 7) - 7);
            if (line.find(" void Keys(") == line.npos) continue;
            EXPECT_NE(known.str().find("Case<" + record + ">"), std::string::npos) << record << " is not in records.h";
            records++;
        }
    }
    // Catches what the search cannot: a row listed twice, or one whose record is in none of these
    // headers.
    EXPECT_EQ(records, std::size(everyRecord));
}

// A fresh record, but with each integer replaced by its key.
template <class T>
T Numbered() {
    const std::string fresh = Fresh<T>();
    Reader from(fresh);
    Writer to;
    // Next only looks at an element; the Skip in the loop head moves past it.
    const std::size_t count = from.Array();
    to.Array(count);
    for (std::size_t key = 0; key < count; key++, from.Skip())
        if (from.Next() == Reader::Kind::Nil)
            to.Nil();
        else
            to.Int(std::int64_t(key));
    return Decode<T>(to.Take()).value();
}

TEST(Records, SeasonsAreGatheredFromTheirScatteredKeys) {
    const auto online = Numbered<OnlineJson>();
    const auto keys = [](const OnlineJsonData& season) {
        return std::vector{season.eventId, season.kyoku, season.rate, season.pt, season.getInce, season.vip};
    };
    // The last key of each season lies apart from the rest: 40 follows 3 to 18, and 41 follows 19
    // to 34.
    EXPECT_EQ(keys(online.TofuData), (std::vector{3, 7, 10, 14, 18, 40}));
    EXPECT_EQ(keys(online.HanchanData), (std::vector{19, 23, 26, 30, 34, 41}));
    EXPECT_EQ(keys(online.HanchanSanmaData), (std::vector{42, 46, 49, 53, 57, 58}));
    EXPECT_EQ(online.friendServerNo, 38);

    const auto tournament = Numbered<GetsureiKaiJson>();
    EXPECT_EQ((std::vector{tournament.TofuData.ticket, tournament.HanchanData.ticket, tournament.HanchanData.lc,
                           tournament.ban}),
              (std::vector{3, 15, 23, 25}));
}

TEST(Records, CutOnesAreRefusedAndGarbledOnesDoNoHarm) {
    // A fixed seed repeats the same damage in each run.
    std::mt19937 dice(1);
    for (const RecordCase& record : everyRecord) {
        const std::string whole = record.filled(1);
        for (int round = std::getenv("LONG_TESTS") ? 10'000 : 50; round > 0; round--) {
            // The remainder is below the full size, so at least one byte is missing.
            ASSERT_EQ(record.again(whole.substr(0, dice() % whole.size())), "") << record.freshHex;
            std::string garbled = whole;
            for (auto changes = 1 + dice() % 3; changes > 0; changes--) garbled[dice() % whole.size()] = char(dice());
            const std::string understood = record.again(garbled);
            // Garbled bytes may still be readable, and then the understood form must be stable. A
            // refusal gives empty bytes, which are refused again, so it passes too.
            ASSERT_EQ(record.again(understood), understood) << ToHex(garbled);
        }
    }
}

}  // namespace
}  // namespace wire
