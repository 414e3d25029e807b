#pragma once

#include "app/online_visit.h"
#include "economy/challenges/held_challenges.h"

namespace app {

// The server's own challenges, which a Program's player is otherwise spared.
inline void WantChallenges(Program& game) {
    game.server.Mend(api::DailyChallenge::GetDailyChallengeBattlePass);
    game.server.Mend(api::DailyChallenge::GetWeeklyChallenge);
}

// The player has seen both sets before, and they are these, by the ids of the server's rows; -1 is a claimed one.
inline void HoldChallenges(Program& game, std::array<int, 3> daily, std::array<int, 3> weekly) {
    WantChallenges(game);
    for (const auto path :
         {api::DailyChallenge::GetDailyChallengeBattlePass.path, api::DailyChallenge::GetWeeklyChallenge.path})
        game.server.real.Answer(path, "generate_id=" + game.Id(), game.server.Now());
    game.server.With([&](server::Call& call) {
        for (const auto& [period, ids] : {std::pair{"day", daily}, {"week", weekly}})
            call.database.Run("UPDATE challenge_sets SET c1 = ?, c2 = ?, c3 = ? WHERE period = ?", ids[0], ids[1],
                              ids[2], period);
    });
}

// Until nothing more is being claimed.
inline bool AwaitChallenges(Program& game) {
    int calm = 0;
    return game.Await([&] {
        calm = game.Shows("challenges") && sight::FindReachable(game.stage, "デイリー") ? calm + 1 : 0;
        return calm > 2;
    });
}

}  // namespace app
