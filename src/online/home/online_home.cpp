#include "online/home/online_home.h"

#include <deque>

#include "data/reading.h"
#include "engine/stage.h"
#include "guide/news/news_manager.h"
#include "online/home/calls.h"
#include "online/home/gate.h"
#include "online/home/home_view.h"
#include "online/home/online_title.h"
#include "online/matching/friend_dialog.h"
#include "online/matching/matchmaker.h"
#include "online/matching/table_start.h"
#include "online/matching/waiting_game.h"
#include "online/midnight.h"
#include "online/session.h"
#include "table/view/current_match.h"
#include "ui/dialog.h"
#include "ui/load_effect.h"
#include "ui/main_manager.h"
#include "ui/shell.h"
#include "ui/sound_manager.h"

namespace online {
namespace {

using namespace engine;
using data::GameType;

class OnlineHomeManager final : public Home {
public:
    explicit OnlineHomeManager(Stage& stage) : session(stage.Shared<Session>()), plugs(stage.Shared<HomePlugs>()) {}

    Look& Offer(Entry entry, std::function<void()> pressed) override { return view->Offer(entry, std::move(pressed)); }
    Row& PassPlace() override { return view->PassPlace(); }
    void RankingNoticeSeen(GameType type) override { view->GetLayout(type).RankingNoticeSeen(); }
    void Reload() override { Start(DataCheck(false)); }

    void InTurn(std::function<void()> open) override {
        turns.push_back(std::move(open));
        TakeTurns();
    }

    bool HasBeenCovered() const override { return covered; }

    void ErrorReturn() override {
        LogDebug("ErrorReturn");
        ReturnTitle(ui::ConnectionFailed);
    }

protected:
    void OnCreated() override {
        ForgetRoom(GetStage());
        view = &GetObject().Add<HomeView>(*this);
        view->rename.Subscribe(*this, [this] { OpenNameChengeDialog(); });
        AddMatching();
        if (ui::StoreOf(*this).debug.debugMode) AddDebugButtons();
        GetStage().Shared<guide::NewsManager>().OfferJump(guide::NewsManager::JumpType::OnlineHomeShop, *this,
                                                          [this] { plugs.openShop(*this); });
        plugs.opened.Send(*this);
    }

    void OnStart() override { Start(DataCheck(true)); }

    void OnFrame() override {
        covered = covered || ui::IsDialogOpen(*this);
        TakeTurns();
        if (!loaded || !session.OnlineJsonData) return;
        view->Show(*session.OnlineJsonData);
        if (matchmaker->MatchingEnd() || returning) return;
        const auto hasEnded = [this](GameType type) {
            return session.OnlineJsonData->GetRestTime(type, GetClock().Uptime()) <= 0;
        };
        if (std::ranges::any_of(AllGameTypes, hasEnded)) {
            session.OnlineJsonData.reset();
            ReturnTitle("今回の開催期間は終了しました。");
        } else if (plugs.dropEndedPass()) {
            ReturnTitle("シーズンが終了しました。");
        } else if (MidnightHasPassed(askedAt, ui::StoreOf(*this).now()) && IsCalm()) {
            Start(BeginNewDay());
        }
    }

private:
    void AddMatching() {
        matchmaker = &GetObject().Attach<Matchmaker>(*this);
        for (const GameType type : AllGameTypes) {
            GamePanel& panel = view->GetLayout(type);
            panel.play.Subscribe(*this, [this, type, &panel] { matchmaker->OnlinePlay(type, panel.NowBetIndex()); });
        }
        auto& friends = GetObject().Attach<FriendGameDialog>();
        Offer(FriendRoom, [&friends] { friends.Open(); });
        friends.decided.Subscribe(*this, [this](const auto& rule) { matchmaker->OnlinePlayFriend(rule); });
        matchmaker->friendRoomRefused.Subscribe(*this, [&friends](const char* why) { friends.Open(why); });
        matchmaker->resumeFailed.Subscribe(*this, [this] { Start(AfterFailedResume()); });
    }

    bool IsCalm() const {
        return !ui::IsDialogOpen(*this) && !GetStage().Shared<ui::LoadEffect>().IsShown() && !matchmaker->MatchingEnd();
    }

    // Without a pause between two, in which the player would reach for a button that is about to be covered.
    void TakeTurns() {
        while (!turns.empty() && IsCalm()) {
            const std::function<void()> open = std::move(turns.front());
            turns.pop_front();
            open();
        }
    }

    // --- Loading

    Routine DataCheck(bool start) {
        askedAt = ui::StoreOf(*this).now();
        if (!co_await TakeStep(*this, plugs.loadChallenges)) co_return ErrorReturn();
        if (!co_await LoadSeason()) co_return ErrorReturn();
        loaded = true;
        data::Store& store = ui::StoreOf(*this);
        store.diary.SaveStartDate(data::GameMode::FreeGame, store.now());
        if (!start || matchmaker->Resume()) co_return;
        if (!ui::SaveDataOf(*this).roomIdSave.Get().empty()) TellMatchHasEnded(*this);
        co_await FinishLoading(false);
    }

    Routine BeginNewDay() {
        co_await DataCheck(false);
        if (!returning) plugs.dailyChangeCheck.Send(*this);
    }

    Routine AfterFailedResume() {
        co_await LoadSeason();
        TellMatchHasEnded(*this);
        co_await FinishLoading(true);
    }

    Task<bool> LoadSeason() {
        const bool usable = co_await TakeStep(*this, GetOnline);
        plugs.seasonLoaded.Send(*this);
        co_return usable;
    }

    Routine FinishLoading(bool restore) {
        LoadEndCheck();
        const auto setUpPass = [this, restore](Actor&, HomePlugs::Done done) {
            plugs.setUpPass(*this, restore, std::move(done));
        };
        if (!co_await TakeStep(*this, setUpPass)) co_return ErrorReturn();
        if (returning) co_return;
        if (!restore) plugs.shopStep.Send(*this, std::exchange(session.RequestShopOpen, false));
        InTurn([this] { PickUpRankingRewardCheck(); });
        for (const auto* check : {&plugs.dailyChangeCheck, &plugs.inductionCheck, &plugs.battlePassInductionCheck,
                                  &plugs.vipRewards, &plugs.eventInitialize, &plugs.battlePassGaugeCheck})
            check->Send(*this);
    }

    void LoadEndCheck() {
        InTurn([this] { GetStage().Shared<guide::NewsManager>().Check(*this); });
        if (!session.OnlineActive || !session.OnlineUserJson ||
            session.OnlineUserJson->onlineUserDto->ban_name_check <= 0)
            return;
        const auto renamed = [&user = session.OnlineUserJson](bool changed) {
            if (changed) user->onlineUserDto->ban_name_check = 0;
        };
        InTurn([this, renamed] { GetStage().Shared<ui::Shell>().openNameDialog({renamed, true, true}); });
    }

    void PickUpRankingRewardCheck() {
        if (!session.OnlineJsonData) return;
        for (const GameType type : AllGameTypes)
            if (session.OnlineJsonData->Get(type)->lc == 1) return plugs.openRanking(*this, type, true);
    }

    // --- Side doors

    void OpenNameChengeDialog() {
        const auto renamed = [self = Weak(this)](bool changed) {
            if (self && changed) self->Reload();
        };
        GetStage().Shared<ui::Shell>().openNameDialog({renamed, true});
    }

    void AddDebugButtons() {
        ui::AddSignButton(view->BarStart(), "tool").clicked.Subscribe(*this, [this] {
            ui::Dialog& dialog = ui::OpenDialog(*this, "デバッグ");
            dialog.AddCloseSign();
            dialog.AddButton("シーズンを戻す", ui::theme::button, *this, [&saved = ui::SaveDataOf(*this)] {
                saved.lastBattlePassSeasonId = data::Sum(saved.lastBattlePassSeasonId, -1);
            });
            dialog.AddButton("再接続", ui::theme::button, *this,
                             [this] { GetStage().Shared<Room>().comebackSubject.Send({}); });
        });
    }

    // Once a table is full, nothing keeps the player from it.
    void ReturnTitle(const std::string& why) {
        if (matchmaker->MatchingEnd() || std::exchange(returning, true)) return;
        matchmaker->Abandon();
        SendToTitle(*this, why);
    }

    Session& session;
    HomePlugs& plugs;
    HomeView* view = nullptr;
    Matchmaker* matchmaker = nullptr;
    std::deque<std::function<void()>> turns;
    data::DateTime askedAt;
    bool loaded = false;  // what the session held before is of an earlier visit
    bool returning = false;
    bool covered = false;
};

void BuildOnlineHome(Object& scene) {
    scene.Attach<OnlineHomeManager>(scene.GetStage());
    scene.Attach<ui::PlaySound>(ui::Sound::title2);
}

}  // namespace

void PlugHome(Stage& stage) {
    stage.AddScene(ui::SceneName::OnlineHome, BuildOnlineHome);
    auto& shell = stage.Shared<ui::Shell>();
    shell.getOnline = [&shell](std::function<void(bool)> result) { GetOnline(shell, std::move(result)); };
    shell.titleOpened.Subscribe(shell, [](ui::Title& title) { title.GetObject().Attach<OnlineTitleManager>(title); });
    shell.titleLoading.Subscribe(shell, [](ui::Title& title) { title.GetObject().Get<OnlineTitleManager>()->SetUp(); });
    auto& waiting = stage.Shared<MatchingGameWaitController>();
    stage.Shared<table::CurrentMatch>().gameBuilt.Subscribe(waiting,
                                                            [&waiting](table::Game& game) { waiting.Join(game); });
}

}  // namespace online
