#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/widgets.h"
#include "ui/buttons.h"
#include "ui/choice_bar.h"

namespace ui {

// A line of a settings screen: what it is about, and beside or below that a switch, a value, a few values side by side,
// or whatever is added to Slot(). All of it can be touched, unless its parts are touched one by one.
class SettingRow : public engine::Button {
public:
    enum Shape { Beside, Below };
    explicit SettingRow(std::string_view about, Shape shape = Beside);
    SettingRow(const SettingRow&) = delete;

    Switch& AddSwitch(bool on);            // a touch anywhere on the row turns it
    void SetValue(std::string_view text);  // an empty one only tells that the row leads on
    ChoiceBar& AddChoices(const std::vector<std::string>& values, int now, ChoiceBar::Look look = ChoiceBar::Values);
    void SetNote(std::string_view text);  // a small line below the label
    engine::Image& AddPicture(std::string_view sprite, engine::Colour tint = engine::White);  // before the label
    void SetChangeable(bool can);
    engine::Row& Slot() { return *slot; }

protected:
    void Clicked() override;

private:
    engine::Row *line, *slot;
    engine::Text *note, *value = nullptr;
    engine::Object* more = nullptr;
    Switch* toggle = nullptr;
    ChoiceBar* choices = nullptr;
};

}  // namespace ui
