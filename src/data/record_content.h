#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "data/reading.h"

namespace data {

// One entry of the texts that carry settings, statistics and icon counters between devices.
struct RecordContent {
    std::string key;
    int value = 0;

    RecordContent() = default;
    RecordContent(int key, int value) : key(std::to_string(key)), value(value) {}
    RecordContent(std::string key, int value) : key(std::move(key)), value(value) {}

    std::string GetStringFormat() const;
    int SetStringFormat(std::string_view text);  // 0 read, 1 not a key and a value, 3 no number
    std::optional<int> GetKeyInt() const { return ReadInt(key); }
};

std::vector<RecordContent> StringToListFromat(std::string_view text);  // leaves out what it cannot read
std::string ToStringFormat(const std::vector<RecordContent>& entries);
// A text for each list; a missing list stays missing.
std::vector<std::optional<std::string>> GetOnlineRecordContentFromString(
    const std::vector<std::optional<std::vector<RecordContent>>>& lists);

}  // namespace data
