#pragma once

#include <string>
#include <string_view>

#include "data/match_kind.h"

namespace engine {
class Preferences;
}

namespace data {

inline constexpr int IconCount = 34;  // of players, numbered from 1

enum class UserIconRecordType {
    NormalPlayCount,
    OnlinePlayCount,
    GetsureiKaiPlayCount,
    ManganCount,
    HanemanCount,
    BaimanCount,
    SanbaimanCount,
    YakumanCount,
    KazoeKakumanCount,
    DoubleYakumanCount,
};
inline constexpr int UserIconRecordTypeLength = 10;

// Counts of games and big hands that unlock icons.
class UserIconRecord {
public:
    explicit UserIconRecord(engine::Preferences& store, const MatchKind& match = {}) : store(store), match(match) {}

    int GetKey(UserIconRecordType type) const;
    void SetKey(UserIconRecordType type, int value);
    void UpdateKey(UserIconRecordType type, int plus);  // nothing in a friend room
    void DeleteAllValue();

    std::string GetInheritanceString() const;
    void SetInheritanceString(std::string_view text);

private:
    engine::Preferences& store;
    MatchKind match;
};

}  // namespace data
