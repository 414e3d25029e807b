#include "online/home/online_title.h"

#include <fmt/format.h>

#include "data/player_name.h"
#include "engine/stage.h"
#include "guide/news/news_manager.h"
#include "online/home/calls.h"
#include "online/home/gate.h"
#include "online/home/home.h"
#include "online/matching/table_start.h"
#include "online/session.h"
#include "ui/calm.h"
#include "ui/dialog.h"
#include "ui/load_effect.h"
#include "ui/main_manager.h"
#include "ui/shell.h"

namespace online {

using namespace engine;
using ui::Title;

static std::string TitleLabel(const Session& session) {
    std::string label = session.manager.GetTitleLabel(ui::StoreOf(session).now()).value_or("");
    const auto bonuses = GetOnlineFreeTicketBonusData(*session.OnlineUserJson, session.GetClock().Uptime());
    if (label.empty() || bonuses.empty() || label.find("ﾒﾝﾃﾅﾝｽ") != label.npos) return label;
    return fmt::format("DL後{}日間限定、無料回数増", std::ranges::max(bonuses, {}, &FreeTicketBonus::days).days);
}

OnlineTitleManager::OnlineTitleManager(Title& of) : title(of), session(of.GetStage().Shared<Session>()) {}

void OnlineTitleManager::OnCreated() {
    ForgetRoom(GetStage());
    session.OnlineActive = false;
    // A locked entry still leads to the gate, which says why it is shut; not so one that the server has switched off.
    title.Offer(Title::Online, [this] {
        if (!session.OnlineActive || session.manager.IsTitleButton() || session.ForceOpen()) TryOnlineHome();
    });
    auto& news = GetStage().Shared<guide::NewsManager>();
    news.OfferJump(guide::NewsManager::JumpType::OnlineHome, *this, [this] { TryOnlineHome(); });
    news.OfferJump(guide::NewsManager::JumpType::OnlineHomeShop, *this, [this] { TryOnlineHomeFromShop(); });
}

void OnlineTitleManager::SetUp() { Start(Load()); }

Routine OnlineTitleManager::Load() {
    session.user.Ask();
    atOnce &= co_await session.user.Answer();
    co_await Until([this] { return session.user.IsAnswered(); });
    GetStage().Shared<HomePlugs>().userLoaded.Send();
    session.management.Ask();
    atOnce &= co_await session.management.Answer();
    co_await Until([this] { return session.management.IsAnswered(); });
    const bool usable = session.manager.IsActive();
    session.OnlineActive = usable && session.GetOnlineActive();
    ShowState();
    if (!usable) co_return;
    const std::optional<bool> ended = co_await HasMatchEnded();
    if (!atOnce || !ended) co_await ui::Calm(*this);
    if (ended == true) {
        TellMatchHasEnded(*this);
        ShowState();
    } else if (!HasSavedRoom()) {
        GetStage().Shared<guide::NewsManager>().Check(*this);
    } else if (!session.hasLeftTable && !restoreOffered) {  // at the gate
        OpenRestore();
    }
}

void OnlineTitleManager::ShowState() {
    Title::Look& look = title.LookOf(Title::Online);
    look.locked = !session.ForceOpen() && !(session.OnlineActive && session.manager.IsTitleButton());
    look.note = TitleLabel(session);
    look.attention = HasSavedRoom();
}

void OnlineTitleManager::TryOnlineHome() {
    atOnce = false;
    if (!entering) entering = Start(Gate());
}

void OnlineTitleManager::TryOnlineHomeFromShop() {
    session.RequestShopOpen = true;
    TryOnlineHome();
}

Routine OnlineTitleManager::Gate() {
    if (!co_await PassGate(*this)) co_return;
    ShowState();
    if (HasSavedRoom() && co_await ui::WhileLoading(*this, HasMatchEnded()) != true) co_return OpenRestore();
    co_await OnlineHome();  // which tells of a match that has ended
}

// A server that was started anew has none of its former tables. Without a value it has not answered.
Task<std::optional<bool>> OnlineTitleManager::HasMatchEnded() {
    if (!HasSavedRoom()) co_return false;
    const bool known = co_await Called<bool>([this](auto done) { GetOnline(*this, done); });
    co_return known ? std::optional(!session.Restore()) : std::nullopt;
}

bool OnlineTitleManager::HasSavedRoom() const { return !ui::SaveDataOf(*this).roomIdSave.Get().empty(); }

void OnlineTitleManager::OpenRestore() {
    restoreOffered = true;
    if (restoreDialog) return;
    ui::Dialog& dialog = ui::OpenMessage(*this, "オンライン対局", "途中の対局があります。\n卓に戻りますか？");
    dialog.AddCloseButton("あとで");
    dialog.AddButton("卓に戻る", ui::theme::primary, *this, [this] { entering = Start(OnlineHome()); });
    dialog.closed.Subscribe(*this, [this] { restoreDialog = nullptr; });
    restoreDialog = dialog;
    ui::SpareTheFinger(dialog.Frame());  // perhaps it covers another
}

Routine OnlineTitleManager::OnlineHome() {
    if (!session.OnlineActive) co_return;
    if (!data::BanNameCheck(ui::SaveDataOf(*this).userName.Get()))
        co_return GetStage().Shared<ui::Shell>().openNameDialog({.nameChangeFinishAction =
                                                                     [self = Weak(this)](bool changed) {
                                                                         if (self && changed)
                                                                             self->Start(self->OnlineHome());
                                                                     },
                                                                 .forceNameInput = true});
    co_await Called<bool>([this](auto done) { GetStage().Shared<HomePlugs>().bonusCheck(*this, done); });
    title.SceneChenge(ui::SceneName::OnlineHome);
}

}  // namespace online
