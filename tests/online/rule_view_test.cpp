/*
 * Opens two rule pages for three players, each on a fresh stage, and searches the texts found
 * there for the rows that differ from the usual game.
 */
#include "online/matching/rule_view.h"

#include <gtest/gtest.h>

#include "engine/stage.h"
#include "engine/widgets.h"

namespace online {
namespace {

TEST(RulePages, OfThreePlayersSayWhatIsSpecialAboutThem) {
    void (*const pages[])(engine::Actor&) = {
        [](engine::Actor& by) { OpenRulesInForce(by, true); },
        [](engine::Actor& by) { OpenFriendRules(by, data::FriendGameSettingData::Of(data::GameType::SanmaHanchan)); },
    };
    for (const auto& open : pages) {
        engine::Stage stage;
        open(stage.Scene());
        std::string words;
        // The bar after each text makes a row match only if its value directly follows its name.
        for (const engine::Text* text : stage.Scene().All<engine::Text>())
            if (!text->text.empty()) words += text->text + "|";
        for (const char* row : {"使う牌|二萬～八萬を除く|", "チー|なし|", "積み棒|1本につき1000点|",
                                "順位ウマ|1位 +10000  3位 -10000|", "試合形式|半荘戦|"})
            EXPECT_NE(words.find(row), words.npos) << row << " in " << words;
    }
}

}  // namespace
}  // namespace online
