#include "records/diary_list.h"

#include <algorithm>
#include <iterator>

#include "data/time_text.h"

namespace records {

using data::DiaryRecord;
using namespace std::chrono;

DiaryList WithoutPlaceholders(std::span<const DiaryRecord> records) {
    DiaryList shown;
    std::ranges::remove_copy_if(records, std::back_inserter(shown), &DiaryRecord::IsPlaceholder);
    return shown;
}

// An exchange sort on purpose: it decides the order of equal dates, and no library sort leaves them the same way.
// Only small keys are exchanged, which keeps thousands of records within a frame or two.
DiaryList SortDatetime(const DiaryList& list, bool ascending) {
    struct Key {
        seconds::rep time;
        const DiaryRecord* record;
    };
    std::vector<Key> keys;
    for (const DiaryRecord& record : list)
        keys.push_back({record.insertDatetime.time_since_epoch().count() * (ascending ? 1 : -1), &record});

    DiaryList sorted;
    for (std::span rest(keys); !rest.empty(); rest = rest.subspan(1)) {
        Key first = rest.front();
        for (Key& later : rest.subspan(1))
            if (first.time > later.time) std::swap(first, later);
        sorted.push_back(*first.record);
    }
    return sorted;
}

DiaryList SortCategory(const DiaryList& list, data::DiaryCategory category) {
    DiaryList chosen;
    std::ranges::copy_if(list, std::back_inserter(chosen), [category](const DiaryRecord& record) {
        return category == data::DiaryCategory::All || record.category == category;
    });
    return chosen;
}

std::string DateText(const DiaryRecord& record) {
    const bool isRanking = record.type == data::DiaryType::SpecialRanking;
    return data::FormatDate(record.insertDatetime, isRanking ? "yyyy年M月d日" : "yyyy年M月d日 H:mm");
}

std::string BackupDateText(data::DateTime time) { return data::FormatDate(time, "yyyy年MM月dd日 HH:mm"); }

}  // namespace records
