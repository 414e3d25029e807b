#pragma once

#include "app/online_visit.h"
#include "economy/wallet.h"
#include "server/accounts.h"
#include "server/economy/wallet.h"

namespace app {

using wire::RewardType;

inline void Give(Program& game, RewardType type, int amount) {
    game.OnServer([&](server::Call& call) { server::Grant(call, type, amount); });
}

inline void TapAll(Program& game, std::initializer_list<const char*> buttons) {
    for (const char* button : buttons) game.Tap(button);
}

// A game whose server sends adverts and offers.
struct WithOffers {
    explicit WithOffers(bool portrait = false, std::function<void(engine::Stage&)> prepare = {})
        : game(folder, {.portrait = portrait, .server = &server, .prepare = std::move(prepare)}) {}

    TestServer server{server::Database::InMemory, {.adverts = true, .freePass = false}};
    TestFolder folder;
    Program game;
};

}  // namespace app
