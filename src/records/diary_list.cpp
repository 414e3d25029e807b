#include "records/diary_list.h"

#include <fmt/format.h>

#include <algorithm>
#include <iterator>

namespace records {

using data::DiaryRecord;
using namespace std::chrono;

namespace {

// The pattern gets year, month, day, hour and minute.
std::string Format(const char* pattern, data::DateTime time) {
    const local_days day = floor<days>(time);
    const year_month_day date{day};
    const hh_mm_ss clock{time - day};
    return fmt::format(fmt::runtime(pattern), int(date.year()), unsigned(date.month()), unsigned(date.day()),
                       clock.hours().count(), clock.minutes().count());
}

}  // namespace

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
    return Format(isRanking ? "{}年{}月{}日" : "{}年{}月{}日 {}:{:02}", record.insertDatetime);
}

std::string BackupDateText(data::DateTime time) { return Format("{:04}年{:02}月{:02}日 {:02}:{:02}", time); }

}  // namespace records
