#pragma once

#include <bitset>
#include <vector>

#include "data/date_time.h"
#include "engine/object.h"
#include "engine/signal.h"
#include "wire/notices.h"
#include "wire/spots.h"

namespace engine {
class Preferences;
}

namespace services {

// The prompts that the server has, and how often each may come: stage.Shared<Incentive>()
class Incentive : public engine::Component {
public:
    void Load();  // unless it holds some
    bool NoData() const { return incentiveDtoList.empty(); }

    // One occasion at this spot, counted for all its prompts. The one to show, or null.
    const wire::IncentiveDto* Judge(wire::PromptSpot spot);
    engine::Subject<wire::PromptSpot, bool> onJudge;
    void Last(const wire::IncentiveDto& accepted);

    // A spot opens one dialog in a run.
    bool WasOpened(wire::PromptSpot spot) const { return openFlag[std::size_t(spot)]; }
    void MarkOpened(wire::PromptSpot spot) { openFlag[std::size_t(spot)] = true; }

    void Hold(std::vector<wire::IncentiveDto> list);

private:
    bool IsDue(const wire::IncentiveDto& entry);

    std::vector<wire::IncentiveDto> incentiveDtoList;  // the highest id first
    std::bitset<10> openFlag;
    bool isConnect = false;
};

}  // namespace services
