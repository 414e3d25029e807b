#include "ui/setting_page.h"

#include <algorithm>
#include <string>
#include <vector>

#include "data/settings.h"
#include "ui/dialog.h"
#include "ui/orientation.h"
#include "ui/theme.h"

namespace ui {

using namespace engine;

namespace {
constexpr float rowHeight = 58, headingHeight = 34, gap = 6;
constexpr std::size_t mostSideBySide = 3;
}  // namespace

void SettingPage::EndLine() {
    if (lineHeight > 0) landscapeEnd += lineHeight + gap;
    lineHeight = 0;
}

Place SettingPage::Next(float height, bool wholeWidth) {
    wholeWidth = wholeWidth || oneColumn;
    const Spot whole = Spot::At({0, 0}, 0, 0, 0, height, {1, 0});
    Place place = Both(whole);
    place.portrait.y = portraitEnd;
    portraitEnd += height + gap;

    const bool second = lineHeight > 0 && !wholeWidth;
    if (!second) EndLine();
    place.landscape.y = landscapeEnd;
    lineHeight = std::max(lineHeight, height);
    if (!wholeWidth) {
        place.landscape.stretch.x = 0.5f;
        place.landscape.width = -gap / 2;
        place.landscape.anchor.x = place.landscape.pivot.x = second ? 1 : 0;
    }
    const float end = landscapeEnd + lineHeight + gap;
    if (second || wholeWidth) EndLine();

    Content().place = Both(whole);
    Content().place.portrait.height = portraitEnd + gap;
    Content().place.landscape.height = end + gap;
    return place;
}

void SettingPage::AddHeading(std::string_view text, std::string_view note) {
    const Place place = Next(headingHeight, true);
    auto& line = Content().Add<Object>("heading", place);
    const TextStyle style = theme::strong.In(theme::gold).Left().With(&TextStyle::wrap, false);
    line.Add<Text>("text", Both(Spot::At({0, 0}, 4, 4, -8, -8, {1, 1})), text, style);
    if (note.empty()) return;
    const float from = MeasureText(text, style).x + 20;
    line.Add<Text>("note", Both(Spot::At({0, 0}, from, 5, -from, -8, {1, 1})), note, theme::small.Left().Shrinking());
}

SettingRow& SettingPage::AddRow(std::string_view name, std::string_view label, std::string_view note) {
    auto& row = Content().Add<SettingRow>(name, label, Next(rowHeight));
    if (!note.empty()) row.SetNote(note);
    return row;
}

SettingRow& SettingPage::AddTallRow(std::string_view name, std::string_view label, float slotHeight) {
    constexpr float Above = 36;
    auto& row = Content().Add<SettingRow>(name, label, Next(Above + slotHeight + 12));
    row.touchable = false;
    row.Need("label").place = Both(Spot::At({0, 0}, theme::wide, 0, -2 * theme::wide, Above, {1, 0}));
    row.Slot().place = Both(Spot::At({0.5f, 1}, 0, -12, -24, slotHeight, {1, 0}));
    return row;
}

SettingRow& SettingPage::AddRule(rules::SettingType type, int index, std::function<void(int)> change) {
    const data::Setting& setting = data::SettingOf(type);
    SettingRow& row = AddRow(setting.name, setting.label, setting.note);
    std::vector<std::string> texts;
    for (const data::SettingValue& value : setting.values) texts.push_back(value.text);
    const auto tell = [change](int chosen) {
        if (change) change(chosen);
    };
    if (setting.isToggle) {
        const int on = setting.values[0].value == rules::ON ? 0 : 1;
        row.AddSwitch(index == on).on.Subscribe(row, [tell, on](bool isOn) { tell(isOn ? on : 1 - on); });
    } else if (texts.size() <= mostSideBySide) {
        row.AddChoices(texts, index).changed.Subscribe(row, tell);
    } else {
        row.SetValue(texts[std::size_t(index)]);
        row.clicked.Subscribe(row, [&row, type, texts, tell] {
            const std::string now = row.Need<Text>("value").text;
            const int chosen = int(std::ranges::find(texts, now) - texts.begin());
            ChooseFromList(row, data::SettingOf(type).label, texts, chosen, [&row, texts, tell](int to) {
                row.SetValue(texts[std::size_t(to)]);
                tell(to);
            }).Attach<BannerNeighbour>(BannerNeighbour::NeedsWidth);
        });
    }
    row.SetChangeable(bool(change));
    return row;
}

}  // namespace ui
