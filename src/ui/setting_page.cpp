#include "ui/setting_page.h"

#include <memory>
#include <string>
#include <vector>

#include "data/settings.h"
#include "ui/dialog.h"
#include "ui/dropdown.h"
#include "ui/labels.h"
#include "ui/orientation.h"
#include "ui/theme.h"

namespace ui {

using namespace engine;

namespace {
constexpr std::size_t mostSideBySide = 3;
}

SettingPage::SettingPage(ByLayout<int> columns)
    : ScrollArea(theme::wide), rows(Content().Add<Grid>(columns, theme::gap)) {}

void SettingPage::AddHeading(std::string_view text, std::string_view note) { ui::AddHeading(rows, text, note); }

SettingRow& SettingPage::AddRow(std::string_view rowName, std::string_view label, std::string_view note) {
    auto& row = rows.Add<SettingRow>(label);
    row.name = rowName;
    row.SetNote(note);
    return row;
}

SettingRow& SettingPage::AddTallRow(std::string_view rowName, std::string_view label) {
    auto& row = rows.Add<SettingRow>(label, SettingRow::Below);
    row.name = rowName;
    row.touchable = false;
    return row;
}

SettingRow& SettingPage::AddRule(rules::SettingType type, int index, std::function<void(int)> change) {
    const data::Setting& setting = data::SettingOf(type);
    SettingRow& row = AddRow(setting.name, setting.label, setting.note);
    std::vector<std::string> texts;
    for (const data::SettingValue& value : setting.values) texts.push_back(value.text);
    if (setting.isToggle) {
        const int on = setting.values[0].value == rules::ON ? 0 : 1;
        row.AddSwitch(index == on).on.Subscribe(row, [change, on](bool isOn) { change(isOn ? on : 1 - on); });
    } else if (texts.size() <= mostSideBySide) {
        row.AddChoices(texts, index).changed.Subscribe(row, change);
    } else {
        row.SetValue(texts[index]);
        row.clicked.Subscribe(row, [&row, type, texts, change, now = std::make_shared<int>(index)] {
            ChooseFromList(row, data::SettingOf(type).label, texts, *now, [&row, texts, change, now](int to) {
                *now = to;
                row.SetValue(texts[to]);
                change(to);
            }).Attach<BannerNeighbour>(BannerNeighbour::NeedsWidth);
        });
    }
    return row;
}

std::vector<rules::SettingType> RulesOn(int page) {
    std::vector<rules::SettingType> types;
    for (const bool toggles : {false, true})
        for (int i = 0; i < rules::SettingTypeLength; i++) {
            const data::Setting& setting = data::SettingOf(rules::SettingType(i));
            if (setting.isShown && setting.page == page && setting.isToggle == toggles)
                types.push_back(rules::SettingType(i));
        }
    return types;
}

}  // namespace ui
