#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <set>
#include <string>

#include "engine/art.h"
#include "engine/files.h"

namespace {
namespace fs = std::filesystem;

std::set<std::string> Names(const std::string& folder, const std::string& ending) {
    std::set<std::string> names;
    for (const auto& file : fs::recursive_directory_iterator(folder, fs::directory_options::follow_directory_symlink))
        if (file.path().extension() == ending)
            names.insert(fs::relative(file.path(), folder).replace_extension().string());
    return names;
}

TEST(Assets, EveryPictureShowsSomething) {
    engine::Art art(engine::AssetFolder());
    const std::set<std::string> names = Names(engine::AssetFolder(), ".svg");
    ASSERT_FALSE(names.empty());
    testing::internal::CaptureStderr();
    for (const std::string& name : names) {
        const engine::Picture picture = art.Get(name, 48, 48);
        EXPECT_TRUE(std::ranges::any_of(picture->px, [](engine::Pixel p) { return p != 0; })) << name;
    }
    EXPECT_EQ(testing::internal::GetCapturedStderr(), "");  // broken files are told there
}

// The game asks for these by names that it puts together or finds in records, so that a missing one shows late.
TEST(Assets, NothingThatIsAskedForByNameIsMissing) {
    std::set<std::string> wanted;
    for (const std::string look : {"tiles/", "tiles/front/"}) {
        for (const char suit : {'m', 'p', 's'})
            for (int n = 0; n <= 9; n++) wanted.insert(look + suit + std::to_string(n));
        for (int n = 1; n <= 7; n++) wanted.insert(look + "z" + std::to_string(n));
        wanted.insert(look + "back");
    }
    for (int n = 1; n <= 34; n++) wanted.insert("icons/usericon_" + std::to_string(n));
    for (const char* word : {"chi",
                             "pon",
                             "kan",
                             "reach",
                             "tsumo",
                             "ron",
                             "ryukyoku",
                             "tx_su-hu-renda",
                             "tx_kyuusyukyuuhai",
                             "tx_yoninri-ti",
                             "tx_santyaho-",
                             "tx_su-kaikan",
                             "tx_nagasimangan",
                             "tenpai",
                             "noten",
                             "mangan",
                             "haneman",
                             "baiman",
                             "sanbaiman",
                             "kazoeyakuman",
                             "yakuman",
                             "daburuyakuman",
                             "toncha",
                             "nancha",
                             "shacha",
                             "peicha",
                             "scoreboard_east",
                             "scoreboard_south",
                             "scoreboard_west",
                             "scoreboard_north",
                             "bt_5_1",
                             "bt_5_2"})
        wanted.insert(std::string("words/") + word);
    const std::set<std::string> pictures = Names(engine::AssetFolder(), ".svg");
    for (const std::string& name : wanted) EXPECT_TRUE(pictures.contains(name)) << name;

    const std::set<std::string> sounds = Names(engine::SoundFolder(), ".wav");
    for (const char* name : {"bgm",    "bgm2",  "button", "call",    "close3", "decide3", "dice2", "draw",     "lineup",
                             "Normal", "point", "reach3", "putout2", "result", "Ron_1",   "Ron_2", "Ron_3",    "set1",
                             "set2",   "start", "title2", "Tumo_1",  "Tumo_2", "Tumo_3",  "win1",  "ryukyoku2"})
        EXPECT_TRUE(sounds.contains(name)) << name;
}

}  // namespace
