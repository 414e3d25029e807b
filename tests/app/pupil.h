#pragma once

#include "app/program.h"
#include "guide/lessons/spotlight.h"
#include "guide/lessons/tutorial_manager.h"

namespace app {

// Goes through a lesson by touches alone: on what the pointer shows, or else anywhere.
class Pupil {
public:
    explicit Pupil(Program& p) : game(p) {}

    // Until that page has stood for a moment; with none, until the lesson's end offers its ways. False if it hangs.
    bool GoTo(int page = -1) {
        for (int turn = 0; turn < 400; turn++) {
            if (!game.Await([this] { return Shown() || game.Shows("pointChange") || game.finger.Press("next"); }))
                break;
            if (game.Shows("pointChange")) return page < 0;
            game.Run(0.4);
            if (!Shown()) continue;
            if (Page() == page) return true;
            if (onPage) onPage(Page());
            Act();
            game.Run(0.05);
        }
        return false;
    }
    const guide::TutorialFlow* Shown() const {
        const auto* lesson = game.stage.Scene().Get<guide::TutorialManager>();
        return lesson && game.Shows("page") ? lesson->Flow().Shown() : nullptr;
    }
    int Page() const { return game.stage.Scene().Get<guide::TutorialManager>()->Flow().Page(); }
    guide::Spotlight& Light() const { return game.stage.Scene().Need<guide::Spotlight>("spotlight"); }

    std::function<void(int page)> onPage;

private:
    void Act() {
        if (Shown()->until == guide::Until::Tap) return game.stage.Click(game.stage.CanvasSize() * 0.5f);
        const engine::Rect target = Light().targets.at(0);
        const engine::Point at{target.x + 12, target.Centre().y + 6};
        game.stage.Click(at);
        if (Shown()->until == guide::Until::Call) return;
        game.Run(0.15);
        game.stage.Click(at);
    }

    Program& game;
};

}  // namespace app
