#pragma once

#include <functional>
#include <optional>

#include "engine/object.h"
#include "table/record/restart_halfway.h"
#include "wire/tournament.h"

// The tournament's calls, all about the season that is held.
namespace online {

// The entry to a game, or its result.
struct GameReport {
    bool tofuMode = true;
    bool startKyoku = false, useTicket = false;
    int rank = 0, top = 0, second = 0;
    int battleCount = 0, gamePlayTime = 0, tensu = 0;
    table::GetsureiKaiTally tally{};
};
void SetGetsureiKaiRank(engine::Stage& stage, const GameReport& entry,
                        std::function<void(std::optional<wire::OneKyokuRankJson>)> callback = {});
// Arrives, if not at once. Whoever waits for the answer listens to the net::Outbox.
void PostResult(engine::Stage& stage, const GameReport& result);

// `userID` -1 is the player who asks.
engine::Task<std::optional<wire::UserGetsureiKaiJson>> GetTournamentProfile(engine::Actor& asker, int userID,
                                                                            int eventId, bool tofuMode);

}  // namespace online
