#include "online/tournament/tournament_scene.h"

#include "engine/stage.h"
#include "guide/news/news_manager.h"
#include "online/home/gate.h"
#include "online/midnight.h"
#include "online/ranking/ranking_screen.h"
#include "online/tournament/calls.h"
#include "online/tournament/debug_tools.h"
#include "online/tournament/dialogs.h"
#include "online/tournament/tournament_game.h"
#include "online/tournament/tournament_league.h"
#include "online/tournament/tournament_view.h"
#include "ui/dialog.h"
#include "ui/load_effect.h"
#include "ui/main_manager.h"
#include "ui/shell.h"
#include "ui/title.h"

namespace online {
namespace {

using namespace engine;

class GetsureiKaiManager : public Component {
public:
    explicit GetsureiKaiManager(Stage& stage)
        : tournament(stage.Shared<Tournament>()), plugs(stage.Shared<TournamentPlugs>()) {}

protected:
    void OnCreated() override {
        view = &GetObject().Add<TournamentView>(*this);
        view->play.Subscribe(*this, [this](bool tofuMode) {
            if (!entering) entering = Start(GetsureiKaiPlay(*this, tofuMode));
        });
        if (ui::StoreOf(*this).debug.debugMode) AddDebugTools(view->BarEnd());
    }

    void OnStart() override { opening = Start(Open()); }

    void OnFrame() override {
        if (!loaded) return;
        view->Show(tournament);
        if (entering) return;
        if (tournament.GetRestTime(true) <= 0 && tournament.GetRestTime(false) <= 0) {
            loaded = false;
            SendToTitle(*this, "今回の開催期間は終了しました。");
        } else if (!opening && MidnightHasPassed(askedAt, ui::StoreOf(*this).now()) && !ui::IsDialogOpen(*this)) {
            opening = Start(Open());
        }
    }

private:
    Routine Open() {
        askedAt = ui::StoreOf(*this).now();
        bool running = false;
        {
            const ui::Loading loading(*this);
            running = co_await Called<bool>([this](auto done) { tournament.GetGetsureiKai(done); });
            if (running && tournament.EventId(true) == data::RecordData::ServerSaveGetsureiKaiEventEventID)
                co_await CopyFirstEvent();
        }
        loaded = tournament.IsHeld();
        if (loaded && co_await PlayKeptEntry(*this)) co_return;
        if (loaded) Start(Greet());
        if (running) co_return;
        ui::TempDialog::Open(*this, "通信エラー", "月例会の情報を取得できませんでした。\nもう一度お試しください。",
                             [this] {
                                 if (!tournament.IsHeld()) ui::GoTo(*this, ui::SceneName::Title);
                             });
    }

    // The device did not count the games of the first tournament.
    Routine CopyFirstEvent() {
        const auto profile = co_await GetTournamentProfile(*this, -1, tournament.EventId(true), true);
        if (!profile || !profile->userGetsureiKai) co_return;
        const wire::TblUserGetsureiKaiDto& own = *profile->userGetsureiKai;
        using enum data::GetsureiKaiRecordType;
        for (const auto& [type, value] : {std::pair(rank, own.rank),
                                          {kyoku, own.kyoku},
                                          {topCount, own.total_top},
                                          {horaCount, own.total_hora},
                                          {hojuCount, own.total_hoju},
                                          {reachCount, own.total_reach},
                                          {secondCount, own.total_second},
                                          {battleCount, own.total_battle_count}})
            ui::StoreOf(*this).Statistics().SetGetsureiKaiData(type, tournament.EventId(true), value, true);
    }

    // One after the other: nothing is to cover what the player has not read yet.
    Routine Greet() {
        const auto turn = [this] { return Until([this] { return !ui::IsDialogOpen(*this); }); };
        wire::GetsureiKaiJson& state = *tournament.GetsureiKaiJsonData;
        data::Saved<int> helpFlag(*GetStage().preferences, "HelpFlag", 0);
        if (helpFlag == 0) OpenTournamentHelp(*this);
        helpFlag = 1;
        co_await turn();
        if (state.TofuData.getTicket > 0 || state.HanchanData.getTicket > 0)
            OpenTicketGetDialog(*this, std::exchange(state.TofuData.getTicket, 0),
                                std::exchange(state.HanchanData.getTicket, 0));
        co_await turn();
        PickUpRewardCheck();
        co_await turn();
        plugs.saleCheck.Send(*this);
        co_await turn();
        GetStage().Shared<guide::NewsManager>().Check(*this);
        if (state.ban_name_check < 1) co_return;
        const auto renamed = [&held = tournament](bool changed) {
            if (changed) held.GetsureiKaiJsonData->ban_name_check = 0;
        };
        GetStage().Shared<ui::Shell>().openNameDialog({renamed, true, true});
    }

    void PickUpRewardCheck() {
        for (const bool tofuMode : {true, false})
            if (tournament.EventId(tofuMode) >= 1 && tournament.Get(tofuMode)->lc == 1)
                return OpenPickUp(*this, TournamentLeague(GetStage(), tofuMode));
    }

    Tournament& tournament;
    TournamentPlugs& plugs;
    TournamentView* view = nullptr;
    Started opening, entering;
    data::DateTime askedAt;
    bool loaded = false;  // what was held before may be of a season that has ended during a game
};

}  // namespace

void PlugTournament(Stage& stage) {
    Tournament& tournament = stage.Shared<Tournament>();
    ui::StoreOf(tournament).features.tournament = &tournament;
    stage.AddScene(ui::SceneName::GetsureiKai, [](Object& scene) {
        scene.Attach<GetsureiKaiManager>(scene.GetStage());
        scene.Attach<ui::PlaySound>(ui::Sound::title2);
    });
    stage.Shared<ui::Shell>().titleOpened.Subscribe(tournament, [](ui::Title& title) {
        title.Offer(ui::Title::Tournament, [&title] { title.TryGetsureiKaiHome(); });
    });
    PlugTournamentResults(stage);
}

}  // namespace online
