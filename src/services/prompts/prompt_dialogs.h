#pragma once

#include <memory>

#include "engine/object.h"
#include "wire/notices.h"

namespace engine {
class Video;
}

// The dialogs of the server's prompts. Their OK button opens the prompt's link outside of the game.
namespace services {

void OpenPrompt(const engine::Actor& by, const wire::IncentiveDto& entry);
void OpenVideoPrompt(const engine::Actor& by, const wire::IncentiveDto& entry, std::unique_ptr<engine::Video> ready);

}  // namespace services
