/*
 * Walks a row in a fresh Visit, which starts the program on demand and sizes the stage for the
 * layout at each look. A row that never looked gets one look at its end.
 */
#include "screens/screens.h"

#include "support/frames.h"

namespace screens {

app::Program& Visit::Game() {
    if (!program) program = std::make_unique<app::Program>(folder, portrait);
    return *program;
}

void Visit::Look(engine::Stage& stage, const std::string& what, double settle) {
    stage.SetWindowSize(portrait ? 450 : 800, portrait ? 800 : 450);
    RunFor(stage, settle);
    looked = true;
    eye(stage, what.empty() ? name : name + "_" + what);
}

void Screen::Walk(bool portrait, const Visit::Eye& eye) const {
    Visit visit(portrait, name, eye);
    show(visit);
    if (!visit.HasLooked()) visit.Look();
}

// A static inside the function exists from the first call on, so lists in other files can add
// their rows during static initialisation in any order.
std::vector<Screen>& All() {
    static std::vector<Screen> all;
    return all;
}

}  // namespace screens
