#pragma once

#include <string>

#include "debug/hand_index.h"
#include "engine/object.h"
#include "online/online_log.h"

namespace debug {

// What the tools keep from one scene to the next: stage.Shared<Tools>()
struct Tools : engine::Component {
    IndexDictionary dictionary;
    online::DisconnectInfoData disconnections;  // of the hand that is replayed
    std::string reproductionDataTextTest;       // the record that was last pasted
    int gradeTest = 1;                          // the next event of a new grade
    bool gradeTestTofu = true;
};

}  // namespace debug
