#pragma once

#include <gtest/gtest.h>

#include <functional>
#include <string_view>

#include "app/finger.h"
#include "app/scenes.h"
#include "engine/scene_change.h"
#include "net/balances.h"
#include "support/expected_error.h"
#include "support/folder.h"
#include "support/frames.h"
#include "support/hub_line.h"
#include "support/test_server.h"
#include "table/flow/mahjong_manager.h"
#include "table/view/current_match.h"
#include "ui/main_manager.h"

namespace app {

// What a game logs that has been given no server.
struct NoServer {
    ExpectedError unreachable{"インターネットに接続していません"}, noSettings{"通信エラー"};
};

struct Launch {
    bool portrait = false;
    TestServer* server = nullptr;  // one that outlives the game or serves several; else its own, in its folder
    bool newcomer = false;  // an empty store stays so; else its player is registered, and offered nothing at the title
    std::function<void(engine::Stage&)> prepare{};  // before the game starts
    bool toTitle = true;                            // and on until it can be used; else no frame has run
};

// The whole program from its start to its end, over a store on disk, with the real server in this process.
struct Program {
    explicit Program(const TestFolder& folder, bool portrait = false) : Program(folder, Launch{.portrait = portrait}) {}
    Program(const TestFolder& folder, const Launch& launch)
        : ownServer(launch.server ? nullptr : std::make_unique<TestServer>(folder / "server.db")),
          server(launch.server ? *launch.server : *ownServer),
          stage(engine::OpenPreferences(folder / "preferences.db").preferences, engine::Random(5)),
          store(StoreIn(folder)) {
        stage.SetWindowSize(launch.portrait ? 450 : 800, launch.portrait ? 800 : 450);
        server.Connect(stage);
        line.Connect(server.real.GetHub());
        if (!launch.newcomer && Id().empty()) {
            store.saveData.generateId = server.Register();
            for (const char* due : {"IconFreeSave", "ShopGuidanceSave"}) stage.preferences->SetInt(due, 0);
            SpareChallenges();
            store.saveData.battlePassHelp = true;
            store.saveData.isShowBattlePassChartHelp = true;
        }
        if (launch.prepare) launch.prepare(stage);
        AddScenes(stage);
        current.computer = table::Eager;
        if (launch.toTitle) EXPECT_TRUE(AwaitTitle());
    }
    ~Program() {
        if (killed) return;
        stage.Quit();
        EXPECT_TRUE(Await([this] { return stage.HasQuit(); }));
    }
    std::string Id() const { return store.saveData.generateId; }
    void OnServer(const std::function<void(server::Call&)>& work) { server.As(Id(), work); }

    // Or their window would open over the online home by itself. app/challenges.h brings them back.
    void SpareChallenges() {
        server.Script(api::Call<>{api::DailyChallenge::GetDailyChallengeBattlePass.path}, {});
        server.Script(api::Call<>{api::DailyChallenge::GetWeeklyChallenge.path}, {});
    }

    // Lets time pass until then, and touches nothing.
    bool Await(const std::function<bool()>& reached) {
        for (int frame = 0; frame < 60 * 120 && !reached(); frame++) stage.Step();
        return reached();
    }
    bool AwaitWords(std::string_view words) {
        return Await([&] { return Says(words); });
    }
    bool AwaitShown(std::string_view name, bool shown = true) {
        return Await([&] { return Shows(name) == shown; });
    }
    // Its fade is over.
    bool AwaitScene(SceneName scene) {
        return Await([&] { return stage.CurrentScene() == scene && !stage.Shared<engine::SceneChange>().IsRunning(); });
    }
    bool AwaitReplies() {
        return Await([this] { return stage.Shared<net::Client>().ConnectNum() == 0; });
    }
    // Nothing covers it any more.
    bool AwaitTitle() {
        return Await([this] {
            return stage.CurrentScene() == SceneName::Title && !stage.Shared<engine::SceneChange>().IsRunning() &&
                   !Shows("titleLoading");
        });
    }
    // Plays on until then.
    bool Until(const std::function<bool()>& reached) {
        for (int frame = 0; frame < 60 * 3600; frame++) {
            if (reached()) return true;
            finger.Act();
            stage.Step();
        }
        return false;
    }
    void Run(double seconds) { RunFor(stage, seconds); }
    // Waits until a button of that name or with these words can be touched, and touches it.
    void Tap(std::string_view word) {
        for (int frame = 0; !finger.Press(word); frame++) {
            if (frame == 60 * 20) throw std::runtime_error("Nothing to touch: " + std::string(word));
            finger.Press("takeReward");  // of a match, over its settlement
            Run(1 / 60.0);
        }
        Run(0.3);
    }
    // In the place of what that field holds.
    void Type(std::string_view field, std::string_view text) {
        Tap(field);
        stage.Press({engine::Key::SelectAll});
        stage.Press({engine::Key::Backspace});
        stage.Text(text);
        stage.Step();
    }

    // As the game knows them.
    std::optional<int> Balance(wire::RewardType type) { return stage.Shared<net::Balances>().Get(type); }
    int Coins() { return Balance(wire::RewardType::Coin).value_or(0); }

    bool Says(std::string_view words) { return sight::Says(stage, words); }
    table::MahjongManager* Hand() {
        const auto* view = stage.Scene().Get<table::GameTable>();
        return view ? view->Hand() : nullptr;
    }
    bool Shows(std::string_view name) {
        const engine::Object* found = stage.Scene().Find(name);
        return found && found->IsActive();
    }

    bool killed = false;  // it ends as in a crash
    std::unique_ptr<TestServer> ownServer;
    TestServer& server;
    engine::Stage stage;
    table::CurrentMatch& current = stage.Shared<table::CurrentMatch>();
    data::Store& store;
    HubLine& line = stage.Shared<HubLine>();
    Finger finger{stage};

private:
    data::Store& StoreIn(const TestFolder& folder) {
        stage.Shared<ui::MainManager>().dataFolder = folder / "";
        return stage.Shared<ui::MainManager>().Store();
    }
};

}  // namespace app
