#pragma once

#include <functional>

#include "economy/pass/pass_record.h"
#include "ui/dialog.h"

namespace economy {

// Offers to multiply a reward by a video. `finish` hears whether one was watched to its end, and goes with `by`.
void OpenPointRewardMovieDialog(engine::Actor& by, const PassReward& reward, float dailyVideoBonus,
                                std::function<void(bool watched)> finish);

// What was granted. `defaultValue` is its amount without a video. For an icon or a title it offers `nowSet`, which
// leaves it open.
ui::Dialog& OpenBattlePassRewardDialog(engine::Actor& by, int defaultValue, const PassReward& granted,
                                       std::function<void(ui::Dialog&)> nowSet);

// What the server has granted for a season that is over: rewards that were left, or those of the additional levels.
void OpenSeasonEndRewardDialog(engine::Actor& by, bool additional, const PassRewards& rewards);

}  // namespace economy
