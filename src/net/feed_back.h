#pragma once

#include <string>

#include "engine/object.h"
#include "engine/routine.h"

namespace net::FeedBackManager {

// Sends what a player has written. True once it can't be lost any more: it lies on disk, or with the server.
engine::Task<bool> Send(engine::Stage& stage, int type, std::string comment);

}  // namespace net::FeedBackManager
