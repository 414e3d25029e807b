#pragma once

#include "engine/object.h"

namespace services {

// A dialog for developers, which shows an interstitial or a rewarded video on demand.
void OpenAdDebug(const engine::Actor& by);

}  // namespace services
