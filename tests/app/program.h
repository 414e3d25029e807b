#pragma once

#include <gtest/gtest.h>

#include <functional>
#include <string_view>

#include "app/finger.h"
#include "app/scenes.h"
#include "support/folder.h"
#include "table/flow/mahjong_manager.h"
#include "table/view/current_match.h"
#include "ui/main_manager.h"

namespace app {

// The whole program from its start to its end, over a store on disk.
struct Program {
    explicit Program(const TestFolder& folder, bool portrait = false)
        : stage(engine::OpenPreferences(folder / "preferences.db").preferences, engine::Random(5)) {
        stage.SetWindowSize(portrait ? 450 : 800, portrait ? 800 : 450);
        AddScenes(stage);
        current.computer = table::Eager;
        Until([this] { return stage.SceneName() == "Title"; });
    }
    ~Program() {
        stage.Quit();
        stage.Step();
        EXPECT_TRUE(stage.HasQuit());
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
    void Run(double seconds) {
        for (double t = 0; t < seconds; t += 1 / 60.0) stage.Step();
    }
    table::MahjongManager* Hand() {
        const auto* view = stage.Scene().Get<table::GameTable>();
        return view ? view->Hand() : nullptr;
    }
    bool Shows(std::string_view name) {
        const engine::Object* found = stage.Scene().Find(name);
        return found && found->IsActive();
    }

    engine::Stage stage;
    table::CurrentMatch& current = stage.Shared<table::CurrentMatch>();
    data::Store& store = stage.Shared<ui::MainManager>().Store();
    Finger finger{stage};
};

}  // namespace app
