#pragma once

#include "app/online_visit.h"
#include "economy/pass/held_pass.h"
#include "online/home/home.h"

// The game's player is the server's first.
namespace app {

inline void GivePassPoints(Program& game, int points) { game.server.Run({"grant", "1", "11", std::to_string(points)}); }
inline void GivePaidTrack(Program& game) { game.server.Run({"pass", "1"}); }

// Leaves open whatever the pass opens, and keeps the challenges from covering it.
inline void VisitPass(Program& game) {
    game.stage.Shared<online::HomePlugs>().loadChallenges = [](auto&, auto done) { done(true); };
    game.store.saveData.userName = "すずめ";
    if (game.stage.CurrentScene() != SceneName::Title) {
        game.stage.Load(SceneName::Title);
        game.AwaitTitle();
    }
    game.AwaitReplies();
    game.Tap("online");
    ASSERT_TRUE(AwaitHome(game));
    game.Run(0.3);
}

inline const economy::PassRecord& PassOf(Program& game) {
    return *game.stage.Shared<economy::HeldPass>().BattlePassJson;
}

// The name of its button on the track. Place 0 is the paid one.
inline std::string RewardAt(Program& game, int level, int place) {
    return "reward" + std::to_string(PassOf(game).RewardsOf(level).at(std::size_t(place)).id);
}

}  // namespace app
