#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/widgets.h"
#include "ui/sound_manager.h"

// The parts that settings, statistics, lists and shops are made of. All click, and all have their looks from the theme.
namespace ui {

// On a button: the sound of a touch.
class ClickSound : public engine::Component {
public:
    explicit ClickSound(Sound::Name n = Sound::button) : name(n) {}

protected:
    void OnCreated() override;

private:
    Sound::Name name;
};

// On the button that leads back. Escape, which is also the back key of a phone, presses the topmost one.
class BackKey : public engine::Component {
public:
    static void Press(engine::Stage& stage);
};

engine::Button& AddButton(engine::Object& parent, std::string_view name, engine::Place place, std::string_view label,
                          const engine::ButtonStyle& style);
// A button with a sign of the assets, such as "close", instead of words.
engine::Button& AddSignButton(engine::Object& parent, std::string_view name, engine::Place place,
                              std::string_view sign);

// Takes its parent's width, and the height that its lines need.
class Paragraph : public engine::Text {
public:
    Paragraph(std::string_view n, std::string_view text, const engine::TextStyle& style);
    void Fit();

protected:
    void OnCreated() override { Fit(); }
    void OnLateFrame() override { Fit(); }
};

// A toggle that slides.
class Switch : public engine::Toggle {
public:
    Switch(std::string_view n, engine::Place p);
    void Draw(engine::Painter& painter) override;

protected:
    void OnFrame() override;
    void OnShown() override { knob = on ? 1 : 0; }

private:
    float knob = 0;  // 0 left, 1 right
};

// One of a few, side by side: tabs of a screen, or the values of a setting, in words or as pictures of the assets.
// Tabs and pictures share the width evenly; values have what their words need.
class ChoiceBar : public engine::Object {
public:
    enum Look { Tabs, Values, Pictures };
    static float WidthFor(const std::vector<std::string>& values);
    ChoiceBar(std::string_view n, engine::Place p, const std::vector<std::string>& labels, Look look = Tabs);
    ChoiceBar(const ChoiceBar&) = delete;
    void Choose(int index);
    int Chosen() const { return chosen; }
    engine::Subject<int> changed;  // also when it was chosen by the program

private:
    std::vector<engine::Toggle*> choices;
    int chosen = -1;
};

// A line of a settings screen: what it is about, and on the right a switch, a value, a few values side by side, or
// whatever is added to Slot(). All of it can be touched, unless its parts are touched one by one.
class SettingRow : public engine::Button {
public:
    SettingRow(std::string_view n, std::string_view label, engine::Place p = {});
    Switch& AddSwitch(bool on);            // a touch anywhere on the row turns it
    void SetValue(std::string_view text);  // an empty one only tells that the row leads on
    ChoiceBar& AddChoices(const std::vector<std::string>& values, int now);
    void SetNote(std::string_view text);  // a small line below the label
    engine::Image& AddPicture(std::string_view sprite, engine::Colour tint = engine::White);  // before the label
    void SetChangeable(bool can);
    engine::Object& Slot();  // the right half

protected:
    void Clicked() override;

private:
    void LeaveRoom(float width);
    float begin = 0, end = 0;  // what the label leaves free on either side
};

// A list to choose from. It closes with the choice; `choose` is called unless its owner has gone.
class Dialog;
Dialog& ChooseFromList(engine::Actor& owner, std::string_view title, const std::vector<std::string>& entries, int now,
                       std::function<void(int)> choose);

// Shows its value and opens its list in place.
class Dropdown : public engine::Button {
public:
    Dropdown(std::string_view n, engine::Place p, std::vector<std::string> entries, int now = 0);
    std::vector<std::string> options;
    engine::Value<int> value;
    void Open();
    void Close();

protected:
    void OnCreated() override;
    void OnHidden() override;

private:
    engine::Weak<engine::Object> list;
};

// What stands where a list has nothing to show yet.
class EmptyState : public engine::Object {
public:
    EmptyState(std::string_view sign, std::string_view text);
};

}  // namespace ui
