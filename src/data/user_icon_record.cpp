#include "data/user_icon_record.h"

#include "data/record_content.h"
#include "engine/preferences.h"

namespace data {

namespace {

std::string Key(int type) { return "UserIconRecordKey" + std::to_string(type); }

}  // namespace

int UserIconRecord::GetKey(UserIconRecordType type) const { return store.GetInt(Key(int(type))); }

void UserIconRecord::SetKey(UserIconRecordType type, int value) { store.SetInt(Key(int(type)), value); }

void UserIconRecord::UpdateKey(UserIconRecordType type, int plus) {
    if (!match.friendOnlineMode) SetKey(type, Sum(GetKey(type), plus));
}

void UserIconRecord::DeleteAllValue() {
    for (int type = 0; type < UserIconRecordTypeLength; type++) store.Delete(Key(type));
}

std::string UserIconRecord::GetInheritanceString() const {
    std::vector<RecordContent> entries;
    for (int type = 0; type < UserIconRecordTypeLength; type++)
        entries.emplace_back(type, GetKey(UserIconRecordType(type)));
    return ToStringFormat(entries);
}

void UserIconRecord::SetInheritanceString(std::string_view text) {
    DeleteAllValue();
    for (const RecordContent& entry : StringToListFromat(text))
        if (const auto type = entry.GetKeyInt()) store.SetInt(Key(*type), entry.value);
}

}  // namespace data
