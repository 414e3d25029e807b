#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/object.h"
#include "engine/signal.h"
#include "guide/support/diagnosis.h"

namespace table {
class Game;
}
namespace ui {
class Dialog;
}

namespace guide {

// What goes wrong in a match, told to the server together with the state of the game: stage.Shared<DefectReports>()
class DefectReports : public engine::Component {
public:
    // `result` hears whether it has arrived.
    void Send(std::string_view description, std::string_view dataTex, std::function<void(bool)> result = {});

    // Gives the game its buttons: after each hand against the computer, and after an online match.
    void Join(table::Game& game);

    // Before an online match is reported; each feature fills in what it knows.
    engine::Subject<OnlineFacts&> asksOnlineFacts;

private:
    void OpenForm(table::Game& game);
    engine::Routine SendForm(ui::Dialog& dialog, std::string description, std::string dataTex);
    std::string Diagnose(const table::Game& game) const;
    std::string unsent;  // about the hand that is on the table
};

}  // namespace guide
