#pragma once

#include <vector>

#include "engine/object.h"
#include "records/record_items.h"

namespace records {

// What players look for first, above all other figures: how they place, and how often they win and deal in.
// It takes these out of the items.
void AddRecordHead(engine::Object& page, std::vector<RecordItem>& items);

}  // namespace records
