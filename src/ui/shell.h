#pragma once

#include <functional>
#include <string>

#include "data/date_time.h"
#include "engine/object.h"
#include "engine/signal.h"

namespace ui {

class Title;

// The player as the server has just described them.
struct Account {
    std::string generateId;
    data::DateTime insertDatetime;  // of the registration; unset if the server's text is no date
    bool registered;                // just now; else the player has logged in
};

// Why a name is asked for, and who wants to know how it ended.
struct NameRequest {
    std::function<void(bool changed)> nameChangeFinishAction{};
    bool forceNameInput = false;  // an empty field is not even refused
    bool requestRename = false;   // the present name can't stay, so the dialog can't be closed
};

// Where the features meet the start of the game, its title and the player's account: stage.Shared<Shell>()
// A feature subscribes in its Plug; until then a function does nothing.
class Shell : public engine::Component {
public:
    // The start, in this order. Once the account is being deleted, only the first is sent.
    engine::Subject<> starting;
    engine::Subject<> started;                       // the server has been asked for the account
    engine::Subject<const Account&> accountArrived;  // the server's clock is set; never without a server
    engine::Subject<> restored;                      // progress from the server has replaced the saved one

    // Every visit of the title, in this order.
    engine::Subject<Title&> titleOpened;   // before its first frame: the time to offer an entry
    engine::Subject<Title&> titleLoading;  // the general settings have answered and the player has an id
    // Then one thing is offered: the lessons, if this says that it has; else the first questions, if due; else the
    // shop.
    std::function<bool(Title&)> tutorialRecommend = [](Title&) { return false; };
    engine::Subject<Title&> shopGuidance;

    // Plugged in by online play: fetches its state anew and says whether a season runs.
    std::function<void(std::function<void(bool)>)> getOnline = [](const auto& result) { result(false); };

    // Opens the dialog that changes the player's name, over the running scene.
    std::function<void(NameRequest)> openNameDialog = [](const NameRequest&) {};
};

}  // namespace ui
