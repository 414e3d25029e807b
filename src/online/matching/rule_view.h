#pragma once

#include <functional>

#include "data/friend_rule.h"
#include "engine/object.h"

namespace ui {
class SettingPage;
}  // namespace ui

// The rules of online play as a player reads them, and those of a friend room as its host sets them.
namespace online {

void AddRankedRules(engine::Object& column, bool sanma);
void AddRulesInForce(ui::SettingPage& page, bool sanma);  // of the room that has been joined
void OpenRulesInForce(engine::Actor& by, bool sanma);

// Without `change` they can only be read.
using RuleChange = std::function<void(rules::SettingType type, int index)>;
void OpenFriendRules(engine::Actor& by, const data::FriendGameSettingData& rule, RuleChange change = {});

}  // namespace online
