#pragma once

#include "app/program.h"
#include "net/configuration.h"

namespace app {

// A start with the developer's option, and with the debug mode on unless told otherwise.
inline Launch Developer(bool portrait = false, bool debugMode = true) {
    return {.portrait = portrait, .prepare = [debugMode](engine::Stage& stage) {
                stage.Shared<net::Configuration>().developer = true;
                ui::StoreOf(stage.Scene()).debug.debugMode = debugMode;
            }};
}

// From the title until it is the user's first turn.
inline void SitDown(Program& game) {
    game.Tap("play");
    EXPECT_TRUE(game.Until([&game] { return game.Hand() && game.Hand()->User().tsumo; }));
}

}  // namespace app
