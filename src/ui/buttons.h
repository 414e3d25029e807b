#pragma once
#include <string_view>

#include "engine/widgets.h"
#include "ui/sound_manager.h"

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

protected:
    void OnCreated() override;
};

// Buttons that click: in a row or a column, or at a place of their own.
engine::Button& AddButton(engine::Object& parent, const engine::ButtonStyle& style, std::string_view label = "");
engine::Button& AddButton(engine::Object& parent, engine::ByLayout<engine::Sizing> sizing,
                          const engine::ButtonStyle& style, std::string_view label = "");
engine::Button& AddButton(engine::Object& parent, std::string_view name, engine::Place place, std::string_view label,
                          const engine::ButtonStyle& style);

// A button with a sign of the assets, such as "close", instead of words.
class SignButton : public engine::Button {
public:
    explicit SignButton(std::string_view sign);
    SignButton(const SignButton&) = delete;
    void SetSign(std::string_view sign);

private:
    engine::Image& picture;
};
SignButton& AddSignButton(engine::Object& parent, std::string_view sign);
SignButton& AddSignButton(engine::Object& parent, std::string_view name, engine::Place place, std::string_view sign);

// A toggle that slides.
class Switch : public engine::Toggle {
public:
    explicit Switch(bool isOn = false);
    void Draw(engine::Painter& painter) override;

protected:
    void OnFrame() override;
    void OnShown() override { knob = on ? 1 : 0; }

private:
    float knob = 0;  // 0 left, 1 right
};

}  // namespace ui
