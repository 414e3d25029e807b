// Plays a match without a display and saves what a player sees: pictures FOLDER [SEED [SECONDS...]]
#include <cstdio>
#include <cstdlib>
#include <string>

#include "data/store.h"
#include "engine/files.h"
#include "engine/painter.h"
#include "engine/stage.h"
#include "table/flow/eager_seat.h"
#include "table/flow/match_runner.h"
#include "table/flow/table_services.h"
#include "table/view/game_table.h"

int main(int count, char** arguments) {
    const std::string folder = count > 1 ? arguments[1] : ".";
    const std::uint64_t seed = count > 2 ? std::strtoull(arguments[2], nullptr, 10) : 1;
    // Each pass builds everything anew from the same seed, so both orientations start the same
    // match.
    for (const bool portrait : {true, false}) {
        engine::Stage stage;
        stage.SetWindowSize(portrait ? 900 : 1600, portrait ? 1600 : 900);
        data::Store store(*stage.preferences, [] { return data::UnsetDateTime; }, "/nowhere");
        table::TableServices services(stage.clock, store, engine::Random(seed));
        table::GameTable* view = nullptr;
        // Sets view while the scene is built, so the scene must be loaded before the runner takes
        // *view.
        stage.AddScene("Game", [&](engine::Object& scene) { view = &table::BuildGameTable(scene); });
        stage.Load("Game");
        stage.Step();
        table::MatchState match;
        engine::Random dice(seed);
        match.Initialize(store, dice);
        table::MatchRunner runner(match, services, *view, table::Eager);
        runner.Start();
        engine::Painter painter;
        const auto save = [&](const std::string& name) {
            painter.Begin(portrait ? 900 : 1600, portrait ? 1600 : 900, stage.CanvasSize());
            stage.Draw(painter);
            painter.End();
            painter.Frame().SavePng(folder + "/" + name + (portrait ? "_p" : "_l") + ".png");
        };
        // Counts on from picture to picture, so the seconds should rise: 2 and 5 mean about 120
        // steps, a picture, and 180 more. A smaller later number takes no step and draws the same
        // moment again. Without any seconds nothing is saved.
        double now = 0;
        for (int i = 3; i < count; i++) {
            for (const double until = std::atof(arguments[i]); now < until; now += 1 / 60.0) stage.Step();
            // The argument's own text names the file, so 5 becomes 5_p.png or 5_l.png.
            save(arguments[i]);
        }
        runner.Leave();
    }
}
