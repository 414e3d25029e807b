#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/signal.h"
#include "engine/style.h"

namespace engine {
class Object;
}

namespace table {

class MahjongManager;
struct HandResult;

// A button below the point changes or the settlement.
struct Way {
    std::string name, label;
    engine::ButtonStyle style;
    std::function<void()> go;
    bool stays = false;  // a side door, such as a report: the dialog remains and can still be used
    bool aside = false;  // a quiet link, no larger than its words
};
using Ways = std::vector<Way>;

// What the home button and the back key do: ask, and then go. Without a text nothing is asked.
struct HomeWay {
    std::string title, text;
    std::string stay, leave;  // the two answers
    std::function<void()> go;
};

// The rows of the settlement are all there.
struct Settlement {
    int userRank;            // from 1
    bool rewarded;           // a match against the computer that was played for its own sake
    engine::Object& dialog;  // covers the canvas; what is added to it goes with it
};

// What a feature can hear of the table. A subscription ends with its owner.
struct GameEvents {
    // Everybody sits, nothing is dealt. What the player has opened over the table closes: online, no hand waits.
    engine::Subject<MahjongManager&> handStarts;
    engine::Subject<const HandResult&> handEnds;  // settled; nothing of it has been shown yet
    engine::Subject<> handLeaves;                 // the last moment of its seats and tiles
    engine::Subject<const Settlement&> settlementStands;

    // What is shown before the first hand of a game that fills the wait for an online match.
    std::function<void(std::function<void()> finish)> matchingWaitStarts = [](const auto& finish) { finish(); };

    // These come filled in for a match against the computer; a listener changes, adds or takes away.
    engine::Subject<HomeWay&> homeWay;
    engine::Subject<const HandResult&, Ways&> handEndWays;  // one, which goes on: next hand, settlement or title
    engine::Subject<Ways&> settlementWays;                  // none online
};

}  // namespace table
