#include <future>

#include "app/scenes.h"
#include "app/title/default_setting.h"
#include "app/title/exit_dialog.h"
#include "app/title/resume_offer.h"
#include "app/title/title_loading.h"
#include "app/title/title_menu.h"
#include "app/title/title_picture.h"
#include "engine/stage.h"
#include "net/balances.h"
#include "net/general.h"
#include "net/player.h"
#include "online/midnight.h"
#include "rules/shanten.h"
#include "table/flow/match_runner.h"
#include "table/view/current_match.h"
#include "ui/calm.h"
#include "ui/dialog.h"
#include "ui/load_effect.h"
#include "ui/main_manager.h"
#include "ui/scenes.h"
#include "ui/shell.h"
#include "ui/sound_manager.h"

namespace app {
namespace {

using namespace engine;

class TitleManager final : public ui::Title {
public:
    TitleManager(TitleMenu& shown, TitleLoading& overlay) : menu(shown), loading(overlay) {}

    using Title::Offer;
    Look& Offer(Entry entry, std::function<void()> pressed) override {
        menu[entry].pressed = std::move(pressed);
        menu[entry].look.shown = true;
        return menu[entry].look;
    }
    Look& LookOf(Entry entry) override { return menu[entry].look; }

    void SceneChenge(SceneName scene) override {
        NoteInDiary(scene);
        LeaveFor([this, scene] { ui::GoTo(*this, scene); }, KeepsMatch(scene));
    }

    void Leave(std::function<void()> go) override { LeaveFor(std::move(go), false); }

    bool AskFirstQuestions() override { return Store().saveData.defaultSettingOpen && OpenDefaultSetting(*this); }

    void TryGetsureiKaiHome() override { Start(EnterTournament()); }

protected:
    // No match is running any more, not even a replay.
    void OnCreated() override {
        Match() = table::MatchState();
        Match().reproductionManageType = table::ReproductionManageType::None;
        net::BalancesOf(*this).Forget(wire::RewardType::Coin);
        data::Settings& settings = Store().settings;
        if (settings.GetKey(rules::SettingType::FuritenAgari) != 1)
            settings.SetKey(rules::SettingType::FuritenAgari, 1);

        menu.play.Subscribe(*this, [this] { Leave([this] { NormalStart(); }); });
        menu.resume.Subscribe(*this, [this] { Start(Resume()); });
        SortSavedMatches(Store());
        ShowInterrupted();
        Offer(Settings, SceneName::Setting);
        Offer(Quit, [this] { OpenExitDialog(*this); });
    }

    void OnStart() override {
        Shell().titleOpened.Send(*this);
        Start(LoadAll());
    }

private:
    // The rest can wait until the player has nothing else in hand.
    Routine LoadAll() {
        net::Question& general = General().question;
        general.Ask();
        const bool atOnce = co_await general.Answer() && co_await net::IsRegistered(*this);
        if (!atOnce) loading.ConnectStart();
        if (!atOnce || loading.IsOver()) {
            co_await Until([this, &general] { return general.IsAnswered() && net::HasPlayerId(*this); });
            co_await ui::Calm(*this);
            loading.Begin();
        }
        Start(LoadTournament());
        Shell().titleLoading.Send(*this);
        loading.ConnectStart();
        if (Shell().tutorialRecommend(*this)) co_return;
        if (AskFirstQuestions()) co_return;
        Shell().shopGuidance.Send(*this);
    }

    Routine LoadTournament() {
        tournament.Ask();
        LookOf(Tournament).locked = !co_await tournament.Answer();
        co_await Until([this] { return tournament.IsAnswered(); });
        menu.ticketsKnown = true;
        const net::GeneralSettings& general = General().Get();
        if (!general.ShowFlg) co_return;
        const int type = general.TitleGetsureiKaiType;
        Look& look = LookOf(Tournament);
        look.locked = false;
        if (type != 1 && type != 2) look.shown = false;
        const data::Tournament& state = *Store().features.tournament;
        if (!state.IsHeld()) co_return;
        for (const auto since = Store().now(); !online::MidnightHasPassed(since, Store().now());
             co_await RealSeconds(0.25))
            look.note = type == 2 ? general.TitleGetsureiKaiString : "開催中 " + state.GetRestTimeString();
        Start(LoadTournament());
    }

    Task<bool> KnowTournament() {
        co_return co_await General().question.Answer() && co_await net::IsRegistered(*this) &&
            co_await tournament.Answer();
    }

    Routine EnterTournament() {
        if (!co_await ui::WhileLoading(*this, KnowTournament()))
            ui::TempDialog::Open(*this, "通信エラー", "月例会の情報を取得できませんでした。\nもう一度お試しください。");
        else if (General().Get().TitleGetsureiKaiType != 0)
            SceneChenge(SceneName::GetsureiKai);
    }

    void NormalStart() {
        Match().Initialize(Store(), GetStage().random);
        NoteInDiary(SceneName::Game);
        ui::GoTo(*this, SceneName::Game);
    }

    void NoteInDiary(SceneName scene) {
        if (scene == SceneName::Game) Store().diary.SaveStartDate(data::GameMode::CpuGame, Store().now());
        if (scene == SceneName::GetsureiKai) Store().diary.SaveStartDate(data::GameMode::GetsureiKai, Store().now());
    }

    // --- The saved match ---

    // Screens on which nothing is played: a saved match can wait meanwhile.
    static bool KeepsMatch(SceneName scene) {
        return scene == SceneName::Setting || scene == SceneName::Record || scene == SceneName::Diary ||
               scene == SceneName::TV;
    }

    void LeaveFor(std::function<void()> go, bool matchCanWait) {
        const std::optional<SavedMatch> saved = InterruptedMatch(Store());
        if (saved && !CanJudge(*saved)) SetAsideTournamentGame(Store());
        if (!saved || !CanJudge(*saved)) return go();
        // Another one may have been set aside.
        nonRestartAction = [this, go, matchCanWait] { LeaveFor(go, matchCanWait); };
        if (CheckRestartMode(*saved))
            OfferToResume(
                *this, *saved, [this] { RestartHalway(); }, [this] { NonRestartHalway(); },
                matchCanWait ? go : nullptr);
    }

    void ShowInterrupted() { menu.ShowInterrupted(InterruptedMatch(Store()).value_or(SavedMatch()).description); }

    // Whether its tournament still runs is for the server to say.
    bool CanJudge(const SavedMatch& saved) { return !saved.getsureiMode || Store().features.tournament->IsHeld(); }

    // Whether it can go on. If not, the player is told why.
    bool CheckRestartMode(const SavedMatch& saved) {
        if (!saved.getsureiMode || Store().features.tournament->EventId(saved.tofuMode) == saved.eventId) return true;
        DeleteRestartData();
        TellTournamentOver(*this);
        return false;
    }

    Routine Resume() {
        nonRestartAction = {};
        const auto saved = InterruptedMatch(Store());
        if (!saved) co_return;
        if (!CanJudge(*saved)) co_await ui::WhileLoading(*this, KnowTournament());
        if (!CanJudge(*saved))
            TellTournamentUnknown(*this, [this] { NonRestartHalway(); });
        else if (CheckRestartMode(*saved))
            RestartHalway();
    }

    // The save stays: closing the game while the hand catches up loses nothing.
    void RestartHalway() {
        if (!table::Resume(Match(), Store(), Store().saveData.restartHalfwayData.Get()).empty())
            return ShowInterrupted();
        NoteInDiary(SceneName::Game);
        ui::GoTo(*this, SceneName::Game);
    }

    // With a match that counts, the player gives up the run of first places.
    void NonRestartHalway() {
        const SavedMatch saved = InterruptedMatch(Store()).value_or(SavedMatch());
        data::RecordData records = Store().Statistics({.isSanmaMode = saved.isSanmaMode});
        records.SetKey(0, data::RecordType::nowRensho, 0);
        records.SetKey(0, data::RecordType::nowRenshoPoint, 0);
        DeleteRestartData();
        if (const auto go = std::exchange(nonRestartAction, {})) go();
    }

    void DeleteRestartData() {
        table::DeleteRestartData(Match(), Store());
        SortSavedMatches(Store());
        ShowInterrupted();
    }

    table::MatchState& Match() { return GetStage().Shared<table::CurrentMatch>().state; }
    data::Store& Store() { return ui::StoreOf(*this); }
    ui::Shell& Shell() { return GetStage().Shared<ui::Shell>(); }
    net::General& General() { return GetStage().Shared<net::General>(); }

    TitleMenu& menu;
    TitleLoading& loading;
    net::Question tournament{*this,
                             [this](auto done) { Store().features.tournament->GetGetsureiKai(std::move(done)); }};
    std::function<void()> nonRestartAction;
    // The first hand of all would have to wait for the tables that count what it lacks.
    std::future<int> tables = std::async(std::launch::async, [] { return rules::GetBestShanten({}, {}); });
};

}  // namespace

void BuildTitle(Object& scene) {
    AddTitlePicture(scene);
    auto& menu = scene.Add<TitleMenu>();
    scene.Attach<TitleManager>(menu, scene.Add<TitleLoading>());
    scene.Attach<ui::PlaySound>(ui::Sound::title2);
}

}  // namespace app
