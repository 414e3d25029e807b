#pragma once
#include <functional>
#include <string_view>

#include "engine/widgets.h"
#include "rules/setting_type.h"
#include "ui/controls.h"
#include "ui/screen.h"

namespace ui {

// Settings one below the other under their headings; in landscape two side by side.
class SettingPage : public ScrollArea {
public:
    using ScrollArea::ScrollArea;

    bool oneColumn = false;  // also in landscape: what comes next needs the width
    void AddHeading(std::string_view text, std::string_view note = "");
    SettingRow& AddRow(std::string_view name, std::string_view label, std::string_view note = "");
    // With its Slot() below the label, as wide as the row.
    SettingRow& AddTallRow(std::string_view name, std::string_view label, float slotHeight);
    // One rule: a switch, its values side by side, or a list of many. Without `change` it can only be read.
    SettingRow& AddRule(rules::SettingType type, int index, std::function<void(int index)> change);
    // The place of whatever else comes next in Content().
    engine::Place Next(float height, bool wholeWidth = false);

private:
    void EndLine();
    float portraitEnd = 0, landscapeEnd = 0;
    float lineHeight = 0;  // of the landscape line that has room for another row; 0 without one
};

}  // namespace ui
