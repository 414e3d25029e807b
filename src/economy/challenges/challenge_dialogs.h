#pragma once

#include "economy/challenges/held_challenges.h"
#include "ui/dialog.h"

namespace economy {

// Asks whether that daily challenge is to be changed, for free or for a video.
void AskToChange(engine::Actor& owner, const Challenge& challenge, const DailyChanges& changes, bool byVideo,
                 std::function<void()> confirmed);

// Goes by itself, or at a touch.
ui::Dialog& ShowClearResult(const engine::Actor& by, const std::string& title, const std::vector<Reward>& rewards);

}  // namespace economy
