#pragma once
#include <functional>
#include <string_view>

#include "engine/widgets.h"
#include "rules/setting_type.h"
#include "ui/scroll_area.h"
#include "ui/setting_row.h"

namespace ui {

// Settings one below the other under their headings; in landscape two side by side.
class SettingPage : public ScrollArea {
public:
    explicit SettingPage(engine::ByLayout<int> columns = {1, 2});

    void AddHeading(std::string_view text, std::string_view note = "");
    SettingRow& AddRow(std::string_view name, std::string_view label, std::string_view note = "");
    // With its Slot() below the label, as wide as the row.
    SettingRow& AddTallRow(std::string_view name, std::string_view label);
    // One rule: a switch, its values side by side, or a list of many.
    SettingRow& AddRule(rules::SettingType type, int index, std::function<void(int index)> change);

private:
    engine::Grid& rows;
};

// The rules that are shown on that page of data::Setting, those with values first.
std::vector<rules::SettingType> RulesOn(int page);

}  // namespace ui
