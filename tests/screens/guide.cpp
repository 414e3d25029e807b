/*
 * Lists the screens of the help pages, the list of yaku, the support forms and the news. Helpers
 * type long messages, open the support dialog and follow a page to its end. Help and news are
 * opened by direct calls with chosen content, while support and the defect report are reached by
 * taps, each of which needs the screen that the one before it opened.
 */
#include "guide/help/help_manager.h"
#include "guide/news/news_manager.h"
#include "screens/screens.h"

namespace screens {
namespace {

std::string Repeated(std::string_view text, int times) {
    std::string all;
    while (times-- > 0) all += text;
    return all;
}

// A page may be longer than the screen.
void LookToTheEnd(Visit& visit, engine::Object& dialog, const std::string& what) {
    visit.Look(visit.Game().stage, what, 0.3);
    for (engine::ScrollView* view : dialog.All<engine::ScrollView>()) {
        // Most is the furthest position of the view; at zero the page fits, and the first look has
        // shown it all.
        if (!view->IsActive() || view->Most().y <= 0) continue;
        view->ScrollTo(view->Most());
        visit.Look(visit.Game().stage, what + "_end", 0.3);
    }
}

void OpenSupport(app::Program& game) {
    // The address is set before the dialog opens, so that the dialog can read it.
    game.stage.Shared<net::Configuration>().supportAddress = "help@support.example";
    game.Tap("settings");
    game.Tap("サポート");
}

void Write(app::Program& game) {
    // The tap gives the field the focus, and the text then goes to whatever has it.
    game.Tap("message");
    game.stage.Text(
        Repeated("東二局の三巡目に、対面の捨てた三索でロンしようとしましたが、ボタンが出ませんでした。\n", 6));
}

// The item is captured by copy, because the returned function runs long after this call has ended.
// One entry below passes a heading of 200 characters, five repeated 40 times, and a tag that is
// never closed.
Screen News(const char* name, wire::MstNewsDto item) {
    return {name, [=](Visit& visit) {
                app::Program& game = visit.Game();
                // The replies under way are awaited first, so that none arrives on top of the news
                // set here.
                game.AwaitReplies();
                auto& news = game.stage.Shared<guide::NewsManager>();
                news.NewsJsonData = wire::NewsJson{.news = {item}};
                news.Check(game.stage.Scene());
                LookToTheEnd(visit, game.stage.Scene(), "text");
            }};
}

const List list{
    {"help",
     [](Visit& visit) {
         guide::HelpManager& help = guide::OpenTypeHelp(visit.Game().stage.Scene());
         visit.Look("list");
         // Pages count from 0 and their labels from 1.
         for (int page = 0; page < std::ssize(guide::HelpPages()); page++) {
             help.OpenInner(page);
             LookToTheEnd(visit, help, std::to_string(page + 1));
         }
     }},
    {"yaku",
     [](Visit& visit) {
         guide::HelpManager& help = guide::OpenTypeYaku(visit.Game().stage.Scene());
         LookToTheEnd(visit, help, "list");
         const std::vector<guide::HelpYakuModel> rows = guide::LoadHelpYakuModel();
         for (const char* name : {"平和", "槍槓", "槓ドラ", "三槓子", "四槓子", "大四喜", "純正九蓮宝燈",
                                  "国士無双十三面待ち", "流し満貫"}) {
             // The position in the model is also the page to open. Each name must match a row
             // exactly, for a missing one would give the position past the last.
             const auto row = std::ranges::find(rows, name, &guide::HelpYakuModel::kanjiName) - rows.begin();
             help.OpenInner(int(row));
             LookToTheEnd(visit, help, std::to_string(row + 1));
         }
     }},
    {"support",
     [](Visit& visit) {
         app::Program& game = visit.Game();
         OpenSupport(game);
         visit.Look();
         game.Tap("よくある質問");
         visit.Look("faq");
         game.Tap("対局中の不具合について");
         game.Tap("ロンできなかった");
         visit.Look("answer");
         game.Tap("close");
         game.Tap("ご意見・ご要望");
         visit.Look("opinion");
         game.Tap("キャンセル");
         game.Tap("お問い合わせ");
         game.Tap("category");
         visit.Look("categories");
         game.Tap("アカウント・コイン");
         game.Tap("mailbox");
         game.stage.Text("suzume.no.oyado.1234567890");
         Write(game);
         visit.Look("inquiry");
     }},
    {"defect_report",
     [](Visit& visit) {
         app::Program& game = visit.Game();
         game.Tap("play");
         // The report button is looked for once the change of points is on show, so the game has
         // to play that far by itself.
         game.Until([&] { return game.Shows("pointChange"); });
         visit.Look(game.stage, "button", 3);
         game.Tap("不具合報告");
         Write(game);
         visit.Look("form");
     }},
    News("news", {.active = 1,
                  .title = "役一覧ができました",
                  .text = "すべての役を、例の手牌と一緒に見られます。\n<color=#e6c274>対局中</color>にも開けます。",
                  .image = 1,
                  .jump = 6}),
    News("news_longest", {.active = 1,
                          .title = Repeated("長い見出し", 40),
                          .text = "<b>閉じていないタグ\n" + Repeated("とても長いお知らせの本文です。", 2000),
                          .jump = 2}),
};

}  // namespace
}  // namespace screens
