#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "app/program.h"

// The list of all screens and dialogs, each with its fullest content; a file of this folder for each part of the game.
// One test looks at all of them in both layouts (faults.h), and `build/screens FOLDER [NAME]` saves their pictures.
namespace screens {

// The way to a screen, in one layout.
class Visit {
public:
    using Eye = std::function<void(engine::Stage&, const std::string& name)>;
    Visit(bool upright, std::string row, Eye e) : portrait(upright), name(std::move(row)), eye(std::move(e)) {}

    const bool portrait;
    app::Program& Game();  // started at its first use, and at the title then

    // Lets things settle and looks. A row that never does is looked at in its end.
    void Look(const std::string& what = "") { Look(Game().stage, what); }
    void Look(engine::Stage& stage, const std::string& what = "", double settle = 0.6);
    bool HasLooked() const { return looked; }

private:
    std::string name;
    Eye eye;
    bool looked = false;
    TestFolder folder;
    std::unique_ptr<app::Program> program;
};

struct Screen {
    std::string name;  // letters, digits and _
    std::function<void(Visit&)> show;
    void Walk(bool portrait, const Visit::Eye& eye) const;
};

std::vector<Screen>& All();

// Adds its rows to All.
struct List {
    List(std::initializer_list<Screen> rows) { All().insert(All().end(), rows); }
};

}  // namespace screens
