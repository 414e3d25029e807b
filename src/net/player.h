#pragma once

#include "engine/object.h"
#include "engine/routine.h"
#include "net/form.h"

namespace net {

// How calls name the player. The id is also the password: it belongs in no log.
std::string PlayerId(const engine::Actor& by);  // empty until registration
inline bool HasPlayerId(const engine::Actor& by) { return !PlayerId(by).empty(); }
engine::Task<bool> IsRegistered(const engine::Actor& by);  // tries to register a newcomer

// The fields of a call, after those that say who asks.
Form PlayerForm(const engine::Actor& by, const Form& more = {});    // "generate_id" and "ver"
Form PlatformForm(const engine::Actor& by, const Form& more = {});  // "generateId", "ver" and "platform"

// Tells the server of a fault that the game has noticed by itself.
enum class FrontError { AdvertStart = 1, RepeatedPassLoad = 3 };
void ReportError(const engine::Actor& by, FrontError type, std::string_view error);

}  // namespace net
