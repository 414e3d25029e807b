/*
 * Checks the debugging tools around hand shapes: coding a hand as digits and back, a thorough
 * search measured against the quick one, routines that write tables to files, and the text form of
 * an online player's actions. The table tools run as routines on a clock until they finish, and
 * the file each leaves behind is compared with expected text or with the asset that other code
 * reads.
 */
#include <gtest/gtest.h>

#include <fstream>

#include "data/debug.h"
#include "data/reading.h"
#include "debug/deep_search.h"
#include "debug/hand_index.h"
#include "debug/index_tools.h"
#include "debug/online_panel.h"
#include "engine/files.h"
#include "engine/preferences.h"
#include "rules/hai_utility.h"
#include "rules/hands.h"
#include "rules/shanten.h"
#include "support/folder.h"
#include "support/log_lines.h"

namespace debug {
namespace {

TEST(HandIndex, CodesTheShapeBothWays) {
    struct Case {
        const char *hand, *index, *decoded, *keys;
    };
    // The index lists tile counts, with a 0 wherever neighbours do not adjoin. So 12355m789p11155z
    // gives 11102, 111, 3 and 2, joined by zeros. Gaps, suit changes and honours look alike, which
    // is why 13m, 12z and 9m1p all become 101. Decoding moves three ranks on at a 0 and starts the
    // next suit when a group no longer fits, so it returns a hand of the same shape, not the same
    // tiles.
    for (const Case& c :
         {Case{"12355m789p11155z", "1110201110302", "12366m12366699p", "11102/111//3/2"},
          Case{"13m", "101", "14m", "101////"}, Case{"12z", "101", "14m", "///11/"},
          Case{"9m1p", "101", "14m", "1/1///"}, Case{"11333344445555s", "20444", "11444455556666m", "//20444//"}}) {
        TileSet tiles, others;
        const rules::HaiList hand = tiles.Take(c.hand);
        EXPECT_EQ(TeHaiToIndex(hand), c.index);
        EXPECT_EQ(HaiListNormalize(IndexToTeHai(c.index)->Tiles()), HaiListNormalize(others.Take(c.decoded)))
            << c.index;
        // These keys keep the suits apart: m, p, s, then two groups of honours, where 1z and 2z
        // fall in the fourth and 5z in the fifth. Zeros before the first tile are left out, so 9m
        // is just 1.
        const auto keys = TehaiKeyVert(hand);
        EXPECT_EQ(data::Join(std::vector(keys.begin(), keys.end()), "/", std::identity()), c.keys);
    }
    EXPECT_EQ(TeHaiToIndex({}), "1");

    LogLines log;
    for (const char* nonsense : {"5", "44443", "10000000000000000000000000001"})
        EXPECT_FALSE(IndexToTeHai(nonsense)) << nonsense;
    // The unreadable x is logged and skipped, leaving 1 + 2 = 3 tiles. In the next line the tenth
    // digit is ignored, so nine ones give nine tiles.
    EXPECT_EQ(IndexToTeHai("1x2")->Tiles().size(), 3u);
    EXPECT_EQ(CountsToTeHai("1111111114")->Tiles().size(), 9u);
    EXPECT_TRUE(log.Holds("sippai x") && log.Holds("nine digits"));
}

TEST(HandIndex, TheDictionaryStopsAtWhatItCannotRead) {
    const LogLines log;
    // A last line without a newline is not read, yet loading succeeds. A repeated key or a line
    // without a comma stops the loading, keeping the entries before it and leaving the dictionary
    // uninitialized.
    for (const auto& [text, entries, loaded] :
         {std::tuple("1,2\n3,4", 1u, true), std::tuple("1,2\n1,3\n4,4\n", 1u, false), std::tuple("1\n", 0u, false)}) {
        IndexDictionary dictionary;
        dictionary.Initialize(text);
        EXPECT_EQ(dictionary.Dict().size(), entries) << text;
        EXPECT_EQ(dictionary.Initialized(), loaded) << text;
    }
}

TEST(DeepSearch, FindsWhatTheQuickOneFinds) {
    for (const char* text : {"11123455678999m", "123345m456p78s11z", "1357m2468p159s12z", "111m234p"}) {
        TileSet tiles;
        const rules::HaiList hand = tiles.Take(text);
        EXPECT_EQ(GetBestShantenFromComb(GetAllMentsuPaturnNew(KoritsuMentsuSearch(hand))), GetBestShanten(hand, {}))
            << text;
    }
    TileSet tiles;
    const rules::HaiList hand = tiles.Take("234p111m");
    DeepMentsuSearch found;
    DeepMentsuCombination(hand, rules::Kotsu::Find(hand), rules::Shuntsu::FindAll(hand), {}, found);
    // One result, not one for each order in which the two melds can be found. Its text puts the
    // triplet 111m, as 000, before the run 234p, as 111213.
    ASSERT_EQ(found.mentsuSave.size(), 1u);
    EXPECT_EQ(found.mentsuSave[0].Normalize(), "000/111213/");
}

class IndexTools : public testing::Test {
protected:
    std::string Dump(engine::Routine run, const char* file) {
        engine::Clock clock;
        engine::Routines routines(clock);
        const engine::Started started = routines.Start(std::move(run));
        // The routine advances as the clock runs, and started turns false once it has ended; the
        // file is complete only then.
        clock.RunUntil([&] { return !started; });
        return engine::ReadFile(folder / "_Debug/" + file);
    }
    const LogLines log;
    const TestFolder folder;
    engine::Preferences preferences;
    // Built from preferences and folder, so it must stay declared after both.
    data::Debug dumps{preferences, folder / ""};
};

TEST_F(IndexTools, WriteTheTextsThatTheOthersRead) {
    const std::string lines = Dump(AllTeHaiCombination(dumps), "CombinationOutPut.txt");
    // Four counts of at most 4 that add up to 14: two short of sixteen, which can be spread in ten
    // ways.
    EXPECT_EQ(lines, "2444\n3344\n3434\n3443\n4244\n4334\n4343\n4424\n4433\n4442\n");
    EXPECT_EQ(lines, engine::ReadAsset("debug/combinations.txt"));

    const std::string table = Dump(IndexCreater::CreateStart(dumps), "IndexShanten.txt");
    EXPECT_EQ(std::ranges::count(table, '\n'), 165);
    EXPECT_TRUE(table.starts_with("dict.Add (11444,-1);\n")) << table;
    // Stripping the call around each entry leaves key,value lines, the form IndexDictionary loads.
    EXPECT_EQ(data::Replace(data::Replace(table, "dict.Add (", ""), ");", ""),
              engine::ReadAsset("debug/index_shanten.txt"));

    EXPECT_TRUE(Dump(KeyVertTestCall(dumps, "0111\n9\n"), "IndexMentsuCombs.txt").starts_with("111?012"));
    EXPECT_TRUE(Dump(ShantenCheck(dumps, lines), "shantenMiddleCheck.txt").starts_with("check Start\n"));
    const std::string keys = Dump(KeyVertCreateAllPaturnTest(dumps, 2), "KeyVertCreateAllPaturnTest.txt");
    // One empty key, five of one digit and twenty-five of two, with digits 0 to 4. They are
    // written depth first without outer zeros: empty, 0 and 00 give the three blank lines, and 1
    // and 10 both give 1.
    EXPECT_EQ(std::ranges::count(keys, '\n'), 1 + 5 + 25);
    EXPECT_TRUE(keys.starts_with("\n\n\n1\n2\n3\n4\n1\n1\n11\n") && keys.ends_with("43\n44\n")) << keys;
}

TEST(OnlinePlayerAction, ReadsWhatItWrites) {
    OnlinePlayerAction written(3);
    written.userHaveTime = 20;
    written.userState[2] = OnlinePlayerAction::UserState::Restarting;
    written.AddAction({1, rules::NakiType::Dahai, {17}, 4});
    // The sections are the time, a further number, one state per player and the actions. The bad
    // texts below lack the last section, start with a letter, have two states for three players,
    // or break off inside an action.
    EXPECT_EQ(written.GetStringFormat(), "20₧0₧0₢0₢2₧1,10,17,4");
    EXPECT_EQ(OnlinePlayerAction::Read(written.GetStringFormat(), 3), written);
    for (const char* bad : {"", "20₧0₧0₢0₢2", "x₧0₧0₢0₢2₧", "20₧0₧0₢0₧", "20₧0₧0₢0₢2₧1"})
        EXPECT_FALSE(OnlinePlayerAction::Read(bad, 3)) << bad;
}

}  // namespace
}  // namespace debug
