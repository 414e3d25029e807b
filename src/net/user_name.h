#pragma once

#include <functional>
#include <string_view>

#include "engine/object.h"

namespace net {

// Tells the server the player's new name; whoever calls stores it after a success. One of the two callbacks follows,
// unless the owner has gone.
void ChengeUserNameCall(engine::Actor& owner, std::string_view newName, std::function<void()> success = {},
                        std::function<void()> failure = {});
engine::Task<bool> ChangeUserName(engine::Actor& owner, std::string newName);  // the same in a routine

}  // namespace net
