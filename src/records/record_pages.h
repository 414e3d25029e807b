#pragma once

#include "engine/layout.h"
#include "records/record_items.h"

namespace ui {
class SnapScrollRect;
}

// What stands on the three pages of a tab of the statistics. Each returns the lists that a row can be appended to.
namespace records {

std::vector<engine::Stack*> AddRecordPages(ui::SnapScrollRect& pages, const RecordPages& items);
std::vector<engine::Stack*> AddTournamentPages(ui::SnapScrollRect& pages, const data::RecordData& counters,
                                               bool tofuMode);

}  // namespace records
