#include "data/record_content.h"

namespace data {

constexpr std::string_view splitKey = "ↂ";
constexpr std::string_view arraySplitKey = "ↇ";

std::string RecordContent::GetStringFormat() const { return key + std::string(splitKey) + std::to_string(value); }

int RecordContent::SetStringFormat(std::string_view text) {
    const auto pieces = Split(text, splitKey, 2);
    if (pieces.size() != 2) return 1;
    key = pieces[0];
    return Read(pieces[1], value) ? 0 : 3;
}

std::vector<RecordContent> StringToListFromat(std::string_view text) {
    std::vector<RecordContent> entries;
    Pieces pieces(text, arraySplitKey);
    while (const auto piece = pieces.Next()) {
        RecordContent entry;
        if (entry.SetStringFormat(*piece) == 0) entries.push_back(std::move(entry));
    }
    return entries;
}

std::string ToStringFormat(const std::vector<RecordContent>& entries) {
    return Join(entries, arraySplitKey, &RecordContent::GetStringFormat);
}

std::vector<std::optional<std::string>> GetOnlineRecordContentFromString(
    const std::vector<std::optional<std::vector<RecordContent>>>& lists) {
    std::vector<std::optional<std::string>> texts;
    texts.reserve(lists.size());
    for (const auto& list : lists) texts.push_back(list ? std::optional(ToStringFormat(*list)) : std::nullopt);
    return texts;
}

}  // namespace data
