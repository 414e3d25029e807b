#include "ui/setting_row.h"

#include "ui/theme.h"

namespace ui {

using namespace engine;

SettingRow::SettingRow(std::string_view about, Shape shape) : Button(theme::rowButton) {
    name = about;
    SetSizing(LeastHeight(theme::rowHeight));
    Attach<ClickSound>();
    Column& all = Add<Column>(theme::inRow, Align::Centre);
    line = &all.Add<Row>(theme::roomy);
    Column& words = line->Add<Column>(Grow());
    words.Add<Text>(theme::body.Left(), about);
    note = &words.Add<Text>(theme::small.Left());
    note->SetActive(false);
    slot = shape == Beside ? &line->Add<Row>(theme::gap) : &all.Add<Row>(theme::gap);
}

void SettingRow::SetNote(std::string_view text) {
    note->text = text;
    note->SetActive(!text.empty());
}

Image& SettingRow::AddPicture(std::string_view sprite, Colour tint) {
    Image& picture = line->Add<Image>(Fixed(26, 34), sprite, tint);
    picture.MoveToBack();
    return picture;
}

Switch& SettingRow::AddSwitch(bool on) {
    toggle = &slot->Add<Switch>(on);
    toggle->touchable = false;  // the row turns it
    return *toggle;
}

void SettingRow::Clicked() {
    if (toggle) toggle->on = !toggle->on;
}

void SettingRow::SetValue(std::string_view text) {
    if (!value) {
        value = &slot->Add<Text>(theme::strong.In(theme::gold).Right().OneLine());
        more = &slot->Add<Image>(Square(theme::signSmall), "signs/next", theme::soft);
    }
    value->text = text;
}

ChoiceBar& SettingRow::AddChoices(const std::vector<std::string>& values, int now, ChoiceBar::Look look) {
    choices = &slot->Add<ChoiceBar>(Grow(), values, look);
    choices->Choose(now);
    touchable = false;
    return *choices;
}

void SettingRow::SetChangeable(bool can) {
    interactable = can;
    if (more) more->SetActive(can);
    if (toggle) toggle->interactable = can;
    if (choices) choices->inert = !can;
}

}  // namespace ui
