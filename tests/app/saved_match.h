#pragma once

#include "app/program.h"
#include "table/record/restart_halfway.h"

namespace app {

// A tournament whose answer a test gives when it likes.
struct ScriptedTournament : data::Tournament {
    void GetGetsureiKai(const std::function<void(bool)>& result) override { answer = result; }
    bool IsHeld() const override { return eventId != 0; }
    int EventId(bool) const override { return eventId; }
    std::string GetRestTimeString() const override { return "23:59:59"; }

    std::function<void(bool)> answer;
    int eventId = 0;
};

// Begins a match and returns to the title with it saved: as one of that tournament, if one is named.
inline void Interrupt(Program& program, int eventId = 0) {
    data::Saved<std::string>& saved = program.store.saveData.restartHalfwayData;
    program.Tap("play");
    program.Until([&] { return !saved.Get().empty(); });
    table::RestartHalfwayData save = table::RestartHalfwayData::Create(saved.Get()).value();
    save.getsureiMode = eventId != 0;
    save.getsureikaiEventId = eventId;
    program.stage.Load(SceneName::Setting);
    program.stage.Step();
    saved = save.ConvertStrings();
    program.stage.Load(SceneName::Title);
    program.AwaitTitle();
}

}  // namespace app
