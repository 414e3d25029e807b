#include <memory>
#include <optional>

#include "app/scenes.h"
#include "app/setting_screen.h"
#include "engine/scene_change.h"
#include "engine/stage.h"
#include "table/flow/match_runner.h"
#include "table/seat/player.h"
#include "table/view/current_match.h"
#include "table/view/game_table.h"
#include "table/view/user_side.h"
#include "ui/dialog.h"
#include "ui/screen.h"
#include "ui/sound_manager.h"
#include "ui/theme.h"

namespace app {
namespace {

using namespace engine;

// Plays the current match on the table of the scene, and says where to go from there.
class Game : public Component {
public:
    explicit Game(table::GameTable& t) : view(t) {}

protected:
    void OnCreated() override {
        current = &GetStage().Shared<table::CurrentMatch>();
        GetObject().Need("leave").Attach<ui::BackKey>();
        GetObject().Need<Button>("leave").clicked.Subscribe(*this, [this] {
            ui::Confirm(
                *this, "タイトルへ戻る", "この対局はここで終わります。\nウィンドウを閉じると、次に続きから打てます。",
                "戻る",
                [this] {
                    runner->Leave();
                    GoTo("Title");
                },
                &ui::theme::win);
        });
        GetObject().Need<Button>("settings").clicked.Subscribe(*this, [this] {
            OpenSettings(GetObject()).Back().clicked.Subscribe(*this, [this] { view.SettingsChanged(); });
        });
        GetStage().inBackground.Subscribe(*this, [this](bool background) {
            if (runner) runner->SetBackground(background);
        });
        // In the background the match has gone on.
        GetStage().quitting.Subscribe(*this, [this] {
            if (runner) runner->SetBackground(true);
        });
    }

    void OnStart() override {
        runner.emplace(current->state, current->Services(), view,
                       [this](table::MahjongManager& hand, int index, bool user) -> std::unique_ptr<table::PlayerBase> {
                           if (user) return std::make_unique<table::Player>(hand, index, view.Controls());
                           return current->computer(hand, index, false);
                       });
        runner->Start([this] { Finished(); });
    }

    void OnDestroyed() override { runner.reset(); }

private:
    void Finished() {
        using enum table::GameTable::Way;
        if (view.way == Title) return GoTo("Title");
        if (view.way == GetsureiKai) return GoTo("GetsureiKai");
        table::MatchState& match = current->state;
        data::Store& store = current->Services().store;
        if (match.onlineMatchingWaitMode)
            match.InitializeOnlineMatchingWait(store, GetStage().random);
        else
            match.Initialize(store, GetStage().random);
        GoTo("Game");
    }
    void GoTo(std::string_view scene) { GetStage().Shared<SceneChange>().FadeInOut(scene); }

    table::GameTable& view;
    table::CurrentMatch* current = nullptr;
    std::optional<table::MatchRunner> runner;
};

}  // namespace

void BuildGame(Object& scene) {
    table::GameTable& view = table::BuildGameTable(scene);
    scene.Attach<ui::PlaySound>(ui::Sound::bgm);
    scene.Attach<Game>(view);
}

}  // namespace app
