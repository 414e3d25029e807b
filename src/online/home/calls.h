#pragma once

#include <functional>
#include <optional>

#include "data/match_kind.h"
#include "engine/object.h"
#include "wire/online_user.h"

// What fills the session from the server. A reply is kept even if its asker has gone; the callback goes with the asker.
namespace online {

class Session;

// The season, with the player's name and coins. False also if no game type is open.
void GetOnline(engine::Actor& asker, std::function<void(bool usable)> result);

// The session's questions ask with these.
void GetOnlineUser(Session& session, std::function<void(bool usable)> result);
void LoadManager(Session& session, std::function<void(bool arrived)> result);  // a failure leaves no list

// `userId` -1 is the player who asks.
void GetUserProfile(engine::Actor& asker, int userId, data::GameType type,
                    std::function<void(std::optional<wire::UserOnlineJson>)> result);

}  // namespace online
