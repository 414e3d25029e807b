#pragma once

#include "economy/pass/pass_record.h"
#include "engine/object.h"

namespace economy {

// One after the other beside that gauge, once no dialog hides it. The bonus for continuing has a dialog of its own.
engine::Routine ShowGains(engine::Object& gauge, PassGains gains);

}  // namespace economy
