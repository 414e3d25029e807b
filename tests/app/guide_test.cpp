#include <gtest/gtest.h>

#include "app/program.h"
#include "data/reading.h"
#include "engine/links.h"
#include "guide/help/help_manager.h"
#include "guide/news/news_manager.h"
#include "guide/support/defect_reports.h"
#include "guide/support/faq_list.h"
#include "net/general.h"
#include "online/session.h"
#include "support/expected_error.h"
#include "support/log_lines.h"
#include "table/view/game.h"
#include "ui/notice_dialog.h"
#include "wire/general.h"

namespace app {
namespace {

using engine::Key;
using Jump = guide::NewsManager::JumpType;

struct Guide : testing::TestWithParam<bool> {
    void Type(std::initializer_list<const char*> lines) {
        for (const char* const& line : lines) {
            if (&line != lines.begin()) game.stage.Press({Key::Enter});
            game.stage.Text(line);
        }
    }
    void Escape() {
        game.stage.Press({Key::Escape});
        game.Run(0.5);
    }
    void OpenSupport() {
        game.Tap("settings");
        game.Tap("サポート");
    }
    bool HelpIsOpen() { return game.Says("役一覧"); }

    TestFolder folder;
    Program game{folder, GetParam()};
};
INSTANTIATE_TEST_SUITE_P(BothLayouts, Guide, testing::Bool());

TEST_P(Guide, HelpOpensFromTheTitleAndTurnsItsPagesInACircle) {
    game.Tap("help");
    game.Tap("麻雀の遊び方");
    game.Tap("previousPage");
    EXPECT_TRUE(game.Says("11/11") && game.Says("自動和了"));
    game.Tap("nextPage");
    EXPECT_TRUE(game.Says("４人で点数を取り合う"));

    game.Tap("役一覧");
    EXPECT_FALSE(game.Says("一覧へ"));
    game.Tap("槍槓");
    EXPECT_TRUE(game.Says("14/61") && game.Says("面前:1翻") && game.Says("副露等:1翻") && game.Says("他家が加槓"));
    Escape();
    EXPECT_TRUE(HelpIsOpen() && !game.Says("一覧へ"));
    Escape();
    EXPECT_FALSE(HelpIsOpen());
    EXPECT_TRUE(sight::FindReachable(game.stage, "play"));
}

TEST_P(Guide, InAMatchHelpOpensAndAReportArrivesWithTheHand) {
    game.Tap("play");
    game.Tap("help");
    EXPECT_TRUE(game.Says("チャンカン"));
    const auto list = [this]() -> engine::ScrollView& {
        return game.stage.Scene().All<guide::HelpManager>().front()->View();
    };
    list().ScrollTo({0, 300});
    game.Tap("close");
    EXPECT_FALSE(HelpIsOpen());
    game.Tap("help");
    EXPECT_EQ(list().Position().y, 300);
    game.Tap("close");

    ASSERT_TRUE(game.Until([&] { return game.Shows("pointChange"); }));
    game.stage.Shared<ui::NoticeDialog>().SetUp("お知らせ");
    game.Tap("不具合報告");
    game.Tap("message");
    Type({"一行目", "二行目 & more", "三行目"});
    Escape();
    Escape();
    EXPECT_FALSE(game.Says("送信")) << "for a look at the hand";
    game.Tap("不具合報告");
    {
        const ExpectedError refused("connection refused");
        game.server.down = true;
        game.Tap("送信");
        EXPECT_TRUE(game.Says("送信できませんでした"));
        game.Tap("閉じる");
        game.server.down = false;
    }
    game.Tap("送信");
    ASSERT_TRUE(game.AwaitReplies());
    EXPECT_FALSE(game.Says("送信"));
    game.Tap("不具合報告");
    EXPECT_FALSE(game.Says("一行目"));
    game.Tap("キャンセル");

    const std::string kept = game.server.Run({"reports"});
    const std::string record = game.current.state.reproduction.GetStringFormat();
    EXPECT_NE(kept.find("\n一行目\n二行目 & more\n三行目\n---\n" + record + "\nOnlineMode:False\n"), kept.npos) << kept;
    for (const char* line : {"\nお知らせ\n", "\nnakiSkip:False\n", GetParam() ? "Horizontal : 縦" : "Horizontal : 横"})
        EXPECT_NE(kept.find(line), kept.npos) << line;
    game.Tap("next");
    EXPECT_TRUE(game.Await([&] { return !game.Shows("pointChange"); }));
}

TEST_P(Guide, AnAnswerStaysOpenUntilThePageIsOpenedAnew) {
    const char* answer = "ランダムで牌山を作る";
    OpenSupport();
    EXPECT_FALSE(game.Says("お問い合わせ")) << "there is no address";
    game.Tap("よくある質問");
    game.Tap("通常対局について");
    EXPECT_FALSE(game.Says(answer));
    game.Tap("牌が偏って配布される");
    EXPECT_TRUE(game.Says(answer));
    game.Tap("通常対局について");
    EXPECT_FALSE(game.Says("牌が偏って配布される"));
    game.Tap("通常対局について");
    EXPECT_TRUE(game.Says(answer));
    game.Tap("close");
    game.Tap("よくある質問");
    EXPECT_FALSE(game.Says("牌が偏って配布される"));
}

TEST_P(Guide, ACompleteInquiryReachesTheMailProgramAndNoLog) {
    game.stage.Shared<net::Configuration>().supportAddress = "help@support.example";
    const std::vector<std::string>& opened = game.stage.Shared<engine::Links>().Opened();
    OpenSupport();
    game.Tap("お問い合わせ");
    game.Tap("message");
    Type({"a", "b"});
    Escape();
    Escape();
    EXPECT_FALSE(game.Says("メールを作成"));
    game.Tap("お問い合わせ");
    const auto written = [this] { return game.stage.Scene().Need<engine::InputField>("message").GetText(); };
    EXPECT_EQ(written(), "a\nb");
    game.Tap("mailbox");
    Type({"me"});
    game.Tap("メールを作成");
    EXPECT_TRUE(opened.empty()) << "no category is chosen";

    game.Tap("category");
    game.Tap("その他");
    LogLines log;
    std::string& opener = game.stage.Shared<engine::Links>().opener;
    opener = "false";
    game.Tap("メールを作成");
    while (!game.Says("メールアプリを開けませんでした")) game.stage.Step(0);
    game.Tap("閉じる");
    opener = "";
    game.Tap("メールを作成");
    ASSERT_EQ(opened.size(), 2u);
    EXPECT_EQ(opened[0], opened[1]);
    EXPECT_TRUE(opened[0].starts_with("mailto:help@support.example?subject="));
    for (const std::string& part : {std::string("\nその他\n"), std::string("\na\nb\n"), std::string(":me@"), game.Id()})
        EXPECT_NE(opened[0].find(net::PercentEncode(part)), std::string::npos) << part;
    EXPECT_FALSE(log.Holds(game.Id()));
    EXPECT_FALSE(game.Says("メールを作成"));
    game.Tap("お問い合わせ");
    EXPECT_EQ(written(), "");
}

// The steps of each way in the answers that begins so.
std::set<std::vector<std::string>> WaysFrom(const std::string& start) {
    std::set<std::vector<std::string>> ways;
    int answers = 0;
    for (const guide::FAQMst& category : guide::BuiltInFAQ("help@support.example"))
        for (const guide::FAQMstChild& question : category.faqMstChildList) {
            answers++;
            data::Pieces mentions(question.detail, start);
            for (mentions.Next(); const auto mention = mentions.Next();) {
                std::vector<std::string> steps;
                for (data::Pieces rest(*mention, "】"); const auto step = rest.Next();) {
                    if (!step->starts_with("＞【")) break;
                    steps.emplace_back(step->substr(std::string_view("＞【").size()));
                }
                ways.insert(steps);
            }
        }
    EXPECT_EQ(answers, 27);
    return ways;
}

TEST(Answers, NameWaysThroughTheShopThatExist) {
    const auto ways = WaysFrom("【タイトル】＞【ショップ】");
    EXPECT_EQ(ways.size(), 3u);
    for (const std::vector<std::string>& steps : ways) {
        const TestFolder folder;
        Program game(folder);
        game.Tap("ショップ");
        for (const std::string& step : steps) game.Tap(step);
        EXPECT_TRUE(game.Says(steps.front() + "ショップ"));
    }
}

// Every 【設定】＞… of an answer is tapped through.
TEST_P(Guide, TheWaysThatAnswersNameExist) {
    game.stage.Shared<net::Configuration>().supportAddress = "help@support.example";
    const auto ways = WaysFrom("【設定】");
    EXPECT_GT(ways.size(), 8u);
    for (const std::vector<std::string>& steps : ways) {
        game.stage.Load(SceneName::Setting);
        game.Run(0.1);
        for (const std::string& step : steps) {
            // A row with its values side by side is only read.
            const auto isLabel = [&](const engine::Text* text) { return text->IsActive() && text->text == step; };
            EXPECT_TRUE(game.finger.Press(step) || std::ranges::any_of(game.stage.Scene().All<engine::Text>(), isLabel))
                << step;
            game.Run(0.3);
        }
    }
}

TEST(DefectReport, HasItsButtonAndItsLinesWhereTheKindOfMatchAsksForThem) {
    TestFolder folder;
    Program game(folder);
    game.Tap("play");
    ASSERT_TRUE(game.Until([&] { return game.Shows("naki0"); }));
    table::MatchState& match = game.current.state;
    game.Tap("パス");
    EXPECT_NE(match.debugSendString.find("buttonAction : AfterNakiPass : turn"), std::string::npos);

    const auto offered = [&] {
        const table::GameEvents& events = game.stage.Scene().Get<table::Game>()->Events();
        table::Ways afterHand, afterMatch;
        events.handEndWays.Send(game.Hand()->Result(), afterHand);
        events.settlementWays.Send(afterMatch);
        const auto has = [](const table::Ways& ways) {
            return std::ranges::count(ways, "不具合報告", &table::Way::label);
        };
        return std::string(has(afterHand) ? "hand" : "") + (has(afterMatch) ? "match" : "");
    };
    const auto with = []<class T>(T& field, T value, const auto& look) {
        const T before = std::exchange(field, value);
        const auto seen = look();
        field = before;
        return seen;
    };
    EXPECT_EQ(offered(), "hand");
    EXPECT_EQ(with(match.mode, data::MatchMode::Online, offered), "match");
    EXPECT_EQ(with(match.mode, data::MatchMode::Tutorial, offered), "");
    EXPECT_EQ(with(match.tvTab, decltype(match.tvTab)(table::TvTabType::online), offered), "");
    game.stage.Shared<net::General>().Apply({.id = 6, .int1 = 0});
    EXPECT_EQ(offered(), "");

    guide::OnlineFacts facts;
    game.stage.Shared<online::Session>().log.Add("切断");
    game.stage.Shared<guide::DefectReports>().asksOnlineFacts.Send(facts);
    EXPECT_NE(facts.log.find("切断"), std::string::npos);

    EXPECT_FALSE(with(match.mode, data::MatchMode::Tutorial,
                      [&] { return game.stage.Shared<ui::NoticeDialog>().SetUp("授業中"); }));
    EXPECT_EQ(match.debugSendString.find("授業中"), std::string::npos);
}

struct News : testing::Test {
    void Publish(std::initializer_list<wire::MstNewsDto> items) {
        server.With([&](server::Call& call) {
            for (const wire::MstNewsDto& item : items)
                call.database.Run(
                    "INSERT INTO news (sort, type, title, text, image, jump) VALUES (?, 0, ?, 'text', ?, ?)", item.sort,
                    item.title, item.image, item.jump);
        });
    }
    void Start() {
        game.reset();
        game.emplace(folder, Launch{.server = &server});
        game->AwaitReplies();
    }
    void VisitTitle() {
        game->stage.Load(SceneName::Title);
        game->Run(0.5);
        game->AwaitTitle();
        game->AwaitReplies();
    }

    TestFolder folder;
    TestServer server;
    std::optional<Program> game;
};

TEST_F(News, ComeOneAtAVisitUntilTheyAreClosedOrFollowed) {
    Publish({{.sort = 5, .title = "後の話", .image = 99, .jump = 77},
             {.sort = 2, .title = "先の話", .image = 1, .jump = int(Jump::Setting)}});
    Start();
    EXPECT_TRUE(game->Says("先の話") && !game->Says("後の話"));
    VisitTitle();
    game->Tap("設定へ");
    EXPECT_TRUE(game->Await([&] { return game->stage.CurrentScene() == SceneName::Setting; }));
    VisitTitle();
    EXPECT_TRUE(game->Says("後の話"));
    EXPECT_EQ(server.Sent(api::News::GetNews).size(), 1u);
    game->Tap("閉じる");
    Start();
    EXPECT_FALSE(game->Says("の話"));
}

TEST_F(News, AreAskedForAgainAfterAFailure) {
    server.Run({"news", "大切な話", "本文"});
    server.Refuse(api::News::GetNews);
    const ExpectedError refusal("GetNews");
    Start();
    EXPECT_FALSE(game->Says("大切な話"));
    server.Mend(api::News::GetNews);
    VisitTitle();
    EXPECT_TRUE(game->Says("大切な話"));
}

TEST_F(News, LeadToAShopOnlyWithABalanceAndWhileItIsThere) {
    Start();
    game->stage.Shared<net::Balances>().Forget(wire::RewardType::Coin);
    auto& news = game->stage.Shared<guide::NewsManager>();
    engine::Object& shop = game->stage.Scene().Add();
    int visits = 0, id = 0;
    news.OfferJump(Jump::TitileShopCoin, shop, [&visits] { visits++; });
    const auto show = [&] {
        news.NewsJsonData->news = {{.id = ++id, .active = 1, .title = "安売り", .text = "本文", .jump = 3}};
        news.Check(shop);
    };
    show();
    EXPECT_FALSE(game->Says("コインショップへ"));
    game->Tap("閉じる");

    game->stage.Shared<net::Balances>().Replace(wire::RewardType::Coin, 10);
    show();
    game->Tap("コインショップへ");
    EXPECT_EQ(visits, 1);

    show();
    shop.Destroy();
    game->Tap("コインショップへ");
    EXPECT_EQ(visits, 1);
    EXPECT_TRUE(game->Says("安売り"));
}

}  // namespace
}  // namespace app
