#include "online/home/gate.h"

#include "data/reading.h"
#include "engine/links.h"
#include "engine/stage.h"
#include "engine/version.h"
#include "net/player.h"
#include "online/session.h"
#include "ui/dialog.h"
#include "ui/load_effect.h"
#include "ui/main_manager.h"
#include "ui/scenes.h"

namespace online {

using namespace engine;

Task<bool> PassGate(Actor& screen) {
    Stage& stage = screen.GetStage();
    Session& session = stage.Shared<Session>();
    {
        const ui::Loading loading(screen);
        if (co_await net::IsRegistered(screen)) {  // nothing is told to somebody unknown
            session.management.Ask();
            if (co_await session.management.Answer()) co_await session.user.Answer();
        }
    }
    auto refusal =
        session.ForceOpen() ? std::nullopt : session.manager.WhyClosed(ui::StoreOf(screen).now(), programVersion);
    if (!refusal && !session.OnlineUserJson) refusal = {Manager::Error};
    session.OnlineActive = !refusal && session.GetOnlineActive();
    if (!refusal) co_return true;
    if (refusal->punishment) refusal->text = data::Replace(refusal->text, "、", "、\n");  // or a word would break
    ui::TempDialog::Open(screen, refusal->punishment ? "参加制限" : "オンライン対局",
                         refusal->text.empty() ? "ただいまご利用いただけません。" : refusal->text,
                         [&stage, url = refusal->url] {
                             if (!url.empty()) stage.Shared<Links>().Open(url);
                         });
    co_return false;
}

void SendToTitle(Actor& screen, const std::string& why) {
    ui::OpenMessage(screen, "", why + "\nタイトルに戻ります。");
    screen.Start(AfterReal(TimeToRead, [&screen] { ui::GoTo(screen, ui::SceneName::Title); }));
}

void TellMatchHasEnded(Actor& screen) {
    ui::TempDialog::Open(screen, "オンライン対局",
                         "途中だった対局は終了しているため、\n再開できません。\n"
                         "最後まで行われなかった場合、\n参加に使ったコインや無料回数は戻っています。");
    ui::SaveDataOf(screen).roomIdSave = "";
    Session& session = screen.GetStage().Shared<Session>();
    session.ResetCustamRule();
    if (auto& season = session.OnlineJsonData) season->server_no = season->server_no_result = 0;
}

void OpenBanWarning(Actor& screen, BanType type) {
    ui::TempDialog::Open(
        screen, "ご利用いただけません",
        type == BanType::Online
            ? "現在、お客様のフリー対局プレイ履歴が\n調査対象のため、設定内にございます\nお問い合わせからご連絡ください"
            : "現在、お客様のアカウントが\n調査対象のため、設定内にございます\nお問い合わせからご連絡ください");
}

}  // namespace online
