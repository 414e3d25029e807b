#include "economy/challenges/challenge_window.h"

#include <algorithm>

#include "economy/challenges/challenge_dialogs.h"
#include "economy/shop/sales.h"
#include "economy/shop/ticket_shop.h"
#include "engine/lifetime.h"
#include "engine/stage.h"
#include "services/ads.h"
#include "services/analytics.h"
#include "ui/dialog.h"
#include "ui/load_effect.h"
#include "ui/main_manager.h"

namespace economy {

using namespace engine;
namespace theme = ui::theme;

ChallengeWindow::ChallengeWindow(HeldChallenges& loaded)
    : Dialog("", Broad),
      held(loaded),
      close(AddCloseSign()),
      tabs(Head().Add<ui::ChoiceBar>(
          std::vector<std::string>{TraitsOf(Period::Daily).tab, TraitsOf(Period::Weekly).tab})),
      places(Content().Add<Grid>(ByLayout(1, int(ChallengeCount)), theme::gap)) {
    name = "challenges";
    for (ChallengeCell*& cell : cells) cell = &places.Add<ChallengeCell>();
}

void ChallengeWindow::OnCreated() {
    Dialog::OnCreated();
    AddFoot();
    for (std::size_t slot = 0; slot < cells.size(); slot++)
        cells[slot]->changeRequest.Subscribe(*this, [this, slot] { ChengeRequest(slot); });
    tabs.changed.Subscribe(*this, [this](int chosen) {
        period = Period(chosen);
        Start(SetUp());
    });
    tabs.Choose(int(FirstTab()));
}

void ChallengeWindow::AddFoot() {
    Row& foot = Content().Add<Row>(theme::gap);
    foot.Add<Text>(
        Grow(), theme::small,
        "オンライン対局で進みます（友達対局を除く）。\n受け取っていない報酬は、次のチャレンジに替わるとなくなります。");
    if (!ui::StoreOf(*this).debug.debugMode) return;
    debugButton = &ui::AddSignButton(foot, "tool");
    debugButton->clicked.Subscribe(*this, [this] {
        if (setuping) return;
        held.FinishWeekly();
        ShowSet();
    });
}

Period ChallengeWindow::FirstTab() const {
    if (held.HasCleared(Period::Daily)) return Period::Daily;
    const bool weekly =
        held.HasCleared(Period::Weekly) || held.Of(Period::Daily)->IsAllClear() || held.Of(Period::Weekly)->IsRenewed();
    return weekly ? Period::Weekly : Period::Daily;
}

// The next opening loads the new set.
void ChallengeWindow::OnFrame() {
    if (!setuping && std::ranges::any_of(cells, &ChallengeCell::HasRunOut)) Close();
}

void ChallengeWindow::SetBusy(bool value) { setuping = tabs.inert = places.inert = close.inert = value; }

// --- A tab

void ChallengeWindow::ShowSet() {
    const auto& set = held.Of(period);
    if (!set) return Close();
    Title().text = TraitsOf(period).title;
    for (std::size_t slot = 0; slot < cells.size(); slot++)
        cells[slot]->SetInfo(period, set->GetSlots()[slot], set->EndTime());
    ShowChanges(period == Period::Daily ? held.Changes() : DailyChanges());
    if (debugButton) debugButton->SetActive(period == Period::Weekly);
}

void ChallengeWindow::ShowChanges(const DailyChanges& now) {
    chengeVideo = now.ChengeVideo();
    const bool able = now.ChengeAble() && (!chengeVideo || GetStage().Shared<services::Ads>().CanShowVideos());
    for (ChallengeCell* cell : cells) cell->UpdateChengeAble(able);
}

Routine ChallengeWindow::SetUp() {
    SetBusy(true);
    ShowSet();
    co_await BringInCells();
    const bool hadCleared = held.HasCleared(period);
    for (ChallengeCell* cell : cells)
        if (cell->State() == DailyChallengeState::Complete && !co_await Claim(*cell->Data())) break;
    ShowSet();
    SetBusy(false);
    if (period == Period::Weekly && OpenWeeklyOffer(hadCleared)) Close();
    if (period == Period::Daily && held.HasCleared(Period::Weekly)) tabs.Choose(int(Period::Weekly));
}

Routine ChallengeWindow::BringInCells() {
    for (ChallengeCell* cell : cells) cell->alpha = 0;
    Started last;
    for (ChallengeCell* cell : cells) {
        last = Start(cell->In());
        co_await RealSeconds(0.1);
    }
    co_await Until([&last] { return !last.Running(); });
}

Task<bool> ChallengeWindow::Claim(Challenge challenge) {
    const auto paid = co_await ui::WhileLoading<std::optional<std::vector<Reward>>>(
        *this, [&](auto done) { held.Clear(period, challenge.id, done); });
    if (!paid) {
        ui::TempDialog::Open(*this, "", ui::ConnectionFailed);
        co_return false;
    }
    co_await Gone(ShowClearResult(*this, challenge.GetTitle(), *paid));
    co_return true;
}

// False if the shop has nothing to show for it: the tab must stay within reach.
bool ChallengeWindow::OpenWeeklyOffer(bool anew) {
    const auto& offer = held.WeeklyOffer();
    if (!offer || !held.IsLoaded()) return false;
    if (anew) ResetOfferDialogOpenFlag(*this, *offer);
    if (!held.Of(Period::Weekly)->IsAllClear() || IsOpenedOfferDialog(*this, *offer)) return false;
    OpenTicketShop(*this, false, true);
    return IsOpenedOfferDialog(*this, *offer);
}

// --- Changing a daily challenge

void ChallengeWindow::ChengeRequest(std::size_t slot) {
    const Challenge& challenge = *cells[slot]->Data();
    auto& ads = GetStage().Shared<services::Ads>();
    if (chengeVideo) ads.useAdVideo = true;
    const auto afterVideo = [self = Weak(this), &held = held, slot, id = challenge.id](bool completed) {
        if (!completed) return;
        if (self)
            self->Start(self->Chenge(slot, id, true));
        else
            held.Exchange(id, true, [](const auto&) {});
        held.GetStage().Shared<services::Analytics>().SendVideoEvent(services::VideoEventType::DailyChallenge);
    };
    AskToChange(*this, challenge, held.Changes(), chengeVideo, [=, this, &ads, id = challenge.id] {
        if (chengeVideo)
            ads.ShowVideoRequest(afterVideo);
        else
            Start(Chenge(slot, id, false));
    });
}

Routine ChallengeWindow::Chenge(std::size_t slot, int id, bool useVideo) {
    SetBusy(true);
    const auto changes = co_await ui::WhileLoading<std::optional<DailyChanges>>(
        *this, [&](auto done) { held.Exchange(id, useVideo, done); });
    if (changes) {
        ShowChanges(*changes);
        co_await cells[slot]->Out();
        ShowSet();
        ShowChanges(*changes);
        co_await cells[slot]->In();
    } else {
        ui::TempDialog::Open(*this, "", ui::ConnectionFailed, [this] { Start(Reload()); });
    }
    SetBusy(false);
}

// The server may have made the change all the same, and the player would play for a challenge that is gone.
Routine ChallengeWindow::Reload() {
    const ui::Loading loading(*this);
    SetBusy(true);
    co_await Called<bool>([this](auto done) { held.Load(done); });
    ShowSet();
    SetBusy(false);
}

}  // namespace economy
