#pragma once

#include "engine/object.h"

namespace online {

// A button that opens the developer's queries of the server's rankings. They report to the log.
void AddDebugTools(engine::Object& bar);

}  // namespace online
