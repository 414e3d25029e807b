#pragma once

#include <string>

#include "engine/device.h"
#include "engine/object.h"

namespace services {

// What the services know of the device: stage.Shared<Device>()
class Device : public engine::Component {
public:
    std::string Identifier();  // random, and made once: it tells nothing of the machine

    std::string language = engine::SystemLanguage();
    std::string advertisingId;  // a desktop has none
};

}  // namespace services
