#include "guide/support/support_page.h"

#include "engine/stage.h"
#include "guide/help/help_manager.h"
#include "guide/lessons/tutorial_list.h"
#include "guide/support/contact_manager.h"
#include "guide/support/faq.h"

namespace guide {

void BuildSupport(ui::SettingPage& page) {
    const auto add = [&page](const char* sign, const char* label, const char* note, std::function<void()> open) {
        ui::SettingRow& row = page.AddRow(label, label, note);
        row.AddPicture(std::string("signs/") + sign, ui::theme::gold).SetSizing(engine::Square(ui::theme::margin));
        row.SetValue("");
        row.clicked.Subscribe(page, std::move(open));
    };
    const auto write = [&page](MailForm Letters::* letter) {
        page.GetStage().Scene().Add<ContactManager>(page.GetStage().Shared<Letters>().*letter);
    };

    page.AddHeading("麻雀を知る");
    add("play", "チュートリアル", "打ちながら覚える", [&page] { OpenTutorialList(page); });
    add("book", "遊び方", "ルールを絵で読む", [&page] { OpenTypeHelp(page); });
    add("record", "役一覧", "すべての役と、その例", [&page] { OpenTypeYaku(page); });
    page.AddHeading("困ったときは");
    add("help", "よくある質問", "まずはこちらをご覧ください", [&page] { OpenFAQ(page); });
    if (MailAddress(page.GetStage()).empty()) return;
    add("mail", "お問い合わせ", "メールでお答えします", [write] { write(&Letters::inquiry); });
    add("speech", "ご意見・ご要望", "返信は行っておりません", [write] { write(&Letters::opinion); });
}

}  // namespace guide
