#pragma once

#include <span>
#include <string>
#include <vector>

#include "data/diary.h"

namespace records {

// What the diary screen lists. Copies: an import may replace the diary while the screen is open.
using DiaryList = std::vector<data::DiaryRecord>;

DiaryList WithoutPlaceholders(std::span<const data::DiaryRecord> records);
DiaryList SortDatetime(const DiaryList& list, bool ascending);
DiaryList SortCategory(const DiaryList& list, data::DiaryCategory category);

std::string DateText(const data::DiaryRecord& record);  // "2024年3月5日 7:08"; a ranking has no time of day
std::string BackupDateText(data::DateTime time);        // "2024年03月05日 07:08"

}  // namespace records
