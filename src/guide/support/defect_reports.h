#pragma once

#include <string>
#include <string_view>

#include "engine/object.h"
#include "engine/signal.h"
#include "guide/support/diagnosis.h"

namespace table {
class Game;
}

namespace guide {

// What goes wrong in a match, told to the server together with the state of the game: stage.Shared<DefectReports>()
class DefectReports : public engine::Component {
public:
    // Only the log learns how it went.
    void Send(std::string_view description, std::string_view dataTex);

    // Gives the game its buttons: after each hand against the computer, and after an online match.
    void Join(table::Game& game);

    // Before an online match is reported; each feature fills in what it knows.
    engine::Subject<OnlineFacts&> asksOnlineFacts;

private:
    void OpenForm(table::Game& game);
    std::string Diagnose(const table::Game& game) const;
};

}  // namespace guide
