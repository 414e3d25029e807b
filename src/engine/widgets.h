#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/object.h"
#include "engine/painter.h"
#include "engine/signal.h"

// What screens are made of. A widget's looks are values; the theme has them.
namespace engine {

class Image : public Object {
public:
    Image(std::string_view n, Place p, std::string_view picture = "", Colour colour = White)
        : Object(n, p), sprite(picture), tint(colour) {}
    void Draw(Painter& painter) override;

    std::string sprite;  // a picture of the assets; empty shows nothing
    Colour tint;
    Fill fill;
    float edge = 0;       // above 0: this wide an edge keeps its size and the rest is stretched
    bool glides = false;  // for slow motions: it and its children may lie between two pixels
    bool shines = false;  // is light, as its children are
};

class Text : public Object {
public:
    Text(std::string_view n, Place p, std::string_view t, const TextStyle& s) : Object(n, p), text(t), style(s) {}
    void Draw(Painter& painter) override { painter.Text(text, Bounds(), style); }

    std::string text;
    TextStyle style;
};

class Panel : public Object {
public:
    Panel(std::string_view n, Place p, const BoxStyle& s) : Object(n, p), style(s) {}
    void Draw(Painter& painter) override { painter.Box(Bounds(), style); }

    BoxStyle style;
};

class Button : public Object {
public:
    Button(std::string_view n, Place p, const ButtonStyle& s, std::string_view text = "");
    void Draw(Painter& painter) override;
    bool Hit(Point local) const override;

    Subject<> clicked;
    Subject<bool> held;  // true when it is pressed, false when it is let go or left
    std::string label;
    ButtonStyle style;
    bool interactable = true;
    Point leastTouch{44, 44};  // fingers need that much, however small the button looks

    bool IsHeld() const { return isHeld; }

protected:
    void OnPress(const Pointer&) override { Hold(true); }
    void OnExit(const Pointer&) override { Hold(false); }
    void OnHidden() override { Hold(false); }
    void OnClick(const Pointer&) override;
    virtual const ButtonStyle& Look() const { return style; }
    virtual void Clicked() {}

private:
    void Hold(bool value);
    bool isHeld = false;
};

class ToggleGroup;

// A button that stays on. Its second look is `onStyle`; a child named "mark" shows only while it is on.
class Toggle : public Button {
public:
    Toggle(std::string_view n, Place p, const ButtonStyle& off, const ButtonStyle& whenOn, std::string_view text = "")
        : Button(n, p, off, text), onStyle(whenOn) {}

    Value<bool> on = false;
    ButtonStyle onStyle;

protected:
    void OnCreated() override;
    void Clicked() override;
    const ButtonStyle& Look() const override { return on ? onStyle : style; }
};

// On a parent of toggles: one of them is on at a time. A click does not switch the last one off, unless allowed.
class ToggleGroup : public Component {
public:
    bool allowNone = false;
    Subject<Toggle&> chosen;
    Toggle* Chosen();

private:
    friend class Toggle;
    void SwitchOffOthers(Toggle& but);
};

class Slider : public Object {
public:
    Slider(std::string_view n, Place p, const SliderStyle& s, float from = 0, float to = 1, float stepSize = 0);
    void Draw(Painter& painter) override;
    bool Hit(Point local) const override { return Bounds().Grown(style.knobSize / 2).Contains(local); }

    Value<float> value;
    Subject<float> released;  // the finger has let go: the moment to save
    SliderStyle style;
    float low, high, step;

protected:
    void OnPress(const Pointer& pointer) override { Follow(pointer); }
    bool OnDragBegin(const Pointer&) override { return true; }
    void OnDrag(const Pointer& pointer) override { Follow(pointer); }
    void OnRelease(const Pointer&) override { released.Send(value); }

private:
    void Follow(const Pointer& pointer);
};

// One line of typed text. What an input method is still composing is underlined and not yet part of the text.
class InputField : public Object {
public:
    InputField(std::string_view n, Place p, const InputStyle& s, std::string_view hintText = "");
    void Draw(Painter& painter) override;

    const std::string& GetText() const { return text; }
    void SetText(std::string_view value);  // passes the filter, too
    void Focus();

    Subject<std::string> changed;
    Subject<std::string> done;             // Enter, or a touch elsewhere
    Subject<std::string> cancelled;        // Escape; the text is again what it was
    std::function<bool(char32_t)> allows;  // a character that it refuses never enters
    std::size_t most = 0;                  // characters; 0 sets no bound
    std::string hint;
    InputStyle style;
    Rect CaretArea() const;  // on the canvas: where an input method shows its choices
    std::string Chosen() const { return allChosen ? text : ""; }

protected:
    void OnClick(const Pointer& pointer) override;
    void OnFocus(bool has) override;
    void OnText(std::string_view typed) override;
    void OnComposition(std::string_view composed, int cursor) override;
    void OnKey(const Key& key) override;

private:
    void Replace(std::size_t from, std::size_t to, std::string_view with);
    void FocusBeside(int steps);
    TextStyle OneLine() const;
    float WidthOf(std::string_view part) const;
    float Shift() const;

    std::string text, before, composition;
    std::size_t caret = 0;  // in bytes
    std::size_t compositionCaret = 0;
    bool focused = false, cancelling = false, allChosen = false;
    double blinkFrom = 0;
};

// Shows a part of its content, which a finger or the wheel moves. Put what it shows into Content and give that its
// size.
class ScrollView : public Object {
public:
    ScrollView(std::string_view n, Place p, bool acrossToo = false, bool downToo = true);
    Object& Content();

    // How far the content has moved, in units; {0, 0} shows its upper left corner.
    Point Position() const { return position; }
    void ScrollTo(Point to);
    Point Most() const;  // the position that shows the lower right corner
    // From 0 to 1; 1 is the top, as upwards is more.
    Point Normalised() const;
    void ScrollToNormalised(Point to);

    bool across, down;
    bool elastic = true;
    bool IsDragged() const { return dragged; }
    void Stop() { velocity = glide = {}; }

protected:
    bool OnDragBegin(const Pointer& pointer) override;
    void OnDrag(const Pointer& pointer) override;
    void OnDragEnd(const Pointer& pointer) override;
    void OnPress(const Pointer&) override { Stop(); }
    bool OnWheel(const Pointer& pointer, Point steps) override;
    void OnLateFrame() override;
    void OnHidden() override { dragged = false, Stop(); }

private:
    void MoveTo(Point to);
    Point position, velocity, glide, dragFrom, lastPosition;
    bool dragged = false;
};

}  // namespace engine
