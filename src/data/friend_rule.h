#pragma once

#include <array>
#include <optional>
#include <string>
#include <string_view>

#include "data/match_kind.h"
#include "rules/setting_type.h"

namespace data {

// For each rule setting the index of the chosen value in its list, never the value itself.
using SettingIndices = std::array<int, rules::SettingTypeLength>;
SettingIndices DefaultKeyIndexOnline();

// A friend room as its dialog describes it. Fresh, it holds the rules of ranked play: east only, four players.
class FriendGameSettingData {
public:
    bool create = false;  // else it is joined
    std::string roomName;
    std::string passWord;
    int cpuCount = 0;
    int timeRule = 0;

    static std::optional<FriendGameSettingData> Convert(std::string_view rule);  // none for a text that is no rule
    static FriendGameSettingData Of(GameType type);                              // the ranked rules of that game

    const SettingIndices& SettingVaules() const { return settingVaules; }
    std::string GetStringFormat() const;
    bool SetStringFormat(std::string_view rule);  // false leaves everything as it was

    void Change(rules::SettingType type, int index) { settingVaules[std::size_t(type)] = index; }
    void ToHanchan();
    void ToSanma();  // from the default rules
    bool IsHanchan() const;
    bool IsSanma() const;
    GameType GetGameType() const;

    // What a match is played with.
    rules::SettingValues Values() const { return ConvertIndexToData(settingVaules, DefaultKeyIndexOnline()); }
    static rules::SettingValues ConvertIndexToData(const SettingIndices& settingIndex,
                                                   const SettingIndices& defaultIndex);
    static std::string DefautSettingConvertString_Debug(const rules::SettingValues& values);

private:
    void Choose(rules::SettingType type, int value);
    bool Holds(rules::SettingType type, int value) const;

    SettingIndices settingVaules = DefaultKeyIndexOnline();
};

}  // namespace data
