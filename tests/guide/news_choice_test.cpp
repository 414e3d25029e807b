#include "guide/news/news_choice.h"

#include <gtest/gtest.h>

#include "data/fresh_store.h"
#include "data/reading.h"
#include "engine/typeset.h"
#include "guide/news/paragraphs.h"

namespace {

using data::SceneName;
using wire::MstNewsDto;

// Active and with both texts, unless it says otherwise.
MstNewsDto Item(MstNewsDto item) {
    if (item.active == 0) item.active = 1;
    if (item.title.IsNull()) item.title = "title";
    if (item.text.IsNull()) item.text = "text";
    return item;
}

TEST(NewsChoice, ShowsTheFirstItemThatFits) {
    constexpr int Seen = 9, None = 0;
    const struct {
        const char* what;
        std::vector<MstNewsDto> news;
        int shown;
        SceneName scene = SceneName::Title;
    } cases[] = {
        {"no news", {}, None},
        {"the lowest sort", {Item({.id = 1, .sort = 5}), Item({.id = 2, .sort = 2})}, 2},
        {"of equals the first", {Item({.id = 3, .sort = 2}), Item({.id = 2, .sort = 2})}, 3},
        {"not a seen one", {Item({.id = Seen}), Item({.id = 2, .sort = 7})}, 2},
        {"not active", {Item({.id = 1, .active = -1})}, None},
        {"without title or text", {Item({.id = 1, .title = ""}), Item({.id = 2, .text = ""})}, None},
        {"for other screens", {Item({.id = 1, .type = 1}), Item({.id = 2, .type = 3})}, None},
        {"the online home", {Item({.id = 1}), Item({.id = 2, .type = 1})}, 2, SceneName::OnlineHome},
        {"the tournament", {Item({.id = 1, .type = 1}), Item({.id = 2, .type = 2})}, 2, SceneName::GetsureiKai},
        {"a scene without news", {Item({.id = 1}), Item({.id = 2, .type = 3})}, None, SceneName::Setting},
        {"2.1 is older than 2.1.0", {Item({.id = 1, .min_ver = "2.1.0"})}, None},
        {"too new", {Item({.id = 1, .max_ver = "2.0.9"})}, None},
        {"both bounds count", {Item({.id = 1, .min_ver = "2.1", .max_ver = "2.1"})}, 1},
        {"unreadable bounds", {Item({.id = 1, .min_ver = "x", .max_ver = "y"})}, 1},
    };
    FreshStore fresh;
    fresh.store.saveData.newsWatch.Set(Seen);
    for (const auto& c : cases) {
        const MstNewsDto* item = guide::ChooseNews(c.news, c.scene, "2.1", fresh.store.saveData.newsWatch);
        EXPECT_EQ(item ? item->id : None, c.shown) << c.what;
    }
}

TEST(NewsText, IsCutWithoutLosingALineOrPartingItsTags) {
    std::string text;
    for (int i = 0; i < 100; i++) text += "<b>お知らせ\n\n二行目\n三行目</b>\n";
    const std::vector<std::string> pieces = guide::Paragraphs(text);
    EXPECT_GT(pieces.size(), 10u);
    EXPECT_EQ(data::Join(pieces, "\n", std::identity()), text);
    for (const std::string& piece : pieces) EXPECT_EQ(engine::ReadMarkUp(piece).text.find('<'), std::string::npos);

    const std::vector<std::string> endless = guide::Paragraphs(std::string(1 << 20, 'x'));
    EXPECT_LT(endless.size(), 20u);
    EXPECT_LT(endless.front().size(), 2000u);
    EXPECT_TRUE(endless.back().ends_with("…"));
}

}  // namespace
