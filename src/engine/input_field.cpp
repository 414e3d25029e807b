#include <algorithm>

#include "engine/stage.h"
#include "engine/unicode.h"
#include "engine/widgets.h"

namespace engine {
namespace {

// Steps over whole characters of UTF-8.
std::size_t Before(std::string_view text, std::size_t at) {
    if (at > 0) at--;
    while (at > 0 && (text[at] & 0xc0) == 0x80) at--;
    return at;
}
std::size_t After(std::string_view text, std::size_t at) {
    if (at < text.size()) at++;
    while (at < text.size() && (text[at] & 0xc0) == 0x80) at++;
    return at;
}

}  // namespace

InputField::InputField(std::string_view n, Place p, const InputStyle& s, std::string_view hintText)
    : Object(n, p), hint(hintText), style(s) {
    touchable = true;
}

TextStyle InputField::OneLine() const {
    TextStyle one = style.text;
    one.markUp = false;
    one.wrap = one.shrink = false;
    one.across = Align::Start;
    return one;
}

float InputField::WidthOf(std::string_view part) const { return part.empty() ? 0 : MeasureText(part, OneLine()).x; }

// A text that is longer than the field moves to the left, until the caret is seen.
float InputField::Shift() const {
    const float room = Size().x - 2 * style.margin;
    const float to = WidthOf(text.substr(0, caret) + composition.substr(0, compositionCaret));
    return std::max(0.f, to - room);
}

Rect InputField::CaretArea() const {
    const Rect r = Bounds();
    const float x = r.x + style.margin + WidthOf(text.substr(0, caret)) - Shift();
    const Point from = ToCanvas()({x, r.y}), to = ToCanvas()({x + 2, r.Bottom()});
    return {from.x, from.y, to.x - from.x, to.y - from.y};
}

void InputField::Draw(Painter& painter) {
    const Rect r = Bounds();
    painter.Box(r, focused ? style.focused : style.box);
    const Rect inside{r.x + style.margin, r.y, r.width - 2 * style.margin, r.height};
    painter.Save();
    painter.Clip(inside.Grown(1));
    const std::string shown = text.substr(0, caret) + composition + text.substr(caret);
    if (shown.empty()) {
        TextStyle one = style.hint;
        one.across = Align::Start;
        painter.Text(hint, inside, one);
    }
    const TextStyle one = OneLine();
    const Rect line = inside.Moved({-Shift(), 0});
    const float height = one.size * 1.35f, top = r.Centre().y - height / 2;
    if (allChosen && focused) painter.Box({line.x, top, WidthOf(text), height}, BoxStyle::Plain(style.chosen, 2));
    painter.Text(shown, line, one);
    if (focused) {
        const float from = line.x + WidthOf(text.substr(0, caret));
        if (!composition.empty())
            painter.Box({from, top + height, WidthOf(composition), 1}, BoxStyle::Plain(one.colour));
        const float at = from + WidthOf(composition.substr(0, compositionCaret));
        if (std::fmod(GetClock().Real() - blinkFrom, 1.0) < 0.55)
            painter.Box({at, top, 1.5f, height}, BoxStyle::Plain(style.caret));
    }
    painter.Restore();
}

void InputField::SetText(std::string_view value) {
    text.clear();
    caret = 0;
    Replace(0, 0, value);
}

void InputField::Focus() { GetStage().SetFocus(this); }

void InputField::Replace(std::size_t from, std::size_t to, std::string_view with) {
    const std::string old = text;
    text.erase(from, to - from);
    caret = from;
    std::size_t count = Characters(text).size();
    const std::string valid = ValidText(with);
    for (std::size_t at = 0, next; at < valid.size(); at = next) {
        next = After(valid, at);
        const std::string one = valid.substr(at, next - at);
        const char32_t code = Characters(one).front();
        if (code < 32 || code == 127 || (most && count >= most) || (allows && !allows(code))) continue;
        text.insert(caret, one);
        caret += one.size();
        count++;
    }
    allChosen = false;
    blinkFrom = GetClock().Real();
    if (text != old) changed.Send(std::string(text));
}

void InputField::OnClick(const Pointer& pointer) {
    if (!focused) Focus();
    const float x = ToCanvas().Inverse()(pointer.position).x - Bounds().x - style.margin + Shift();
    caret = text.size();
    for (std::size_t at = 0; at < text.size(); at = After(text, at)) {
        if (x > (WidthOf(text.substr(0, at)) + WidthOf(text.substr(0, After(text, at)))) / 2) continue;
        caret = at;
        break;
    }
    allChosen = false;
}

void InputField::OnFocus(bool has) {
    focused = has;
    composition.clear();
    compositionCaret = 0;
    allChosen = false;
    if (has) {
        before = text;
        caret = text.size();
        blinkFrom = GetClock().Real();
    } else if (cancelling) {
        cancelling = false;
        cancelled.Send(std::string(text));
    } else {
        done.Send(std::string(text));
    }
}

void InputField::OnText(std::string_view typed) {
    composition.clear();
    compositionCaret = 0;
    if (allChosen)
        Replace(0, text.size(), typed);
    else
        Replace(caret, caret, typed);
}

void InputField::OnComposition(std::string_view composed, int cursor) {
    composition = composed;
    compositionCaret = 0;
    for (int i = 0; i < cursor; i++) compositionCaret = After(composition, compositionCaret);
}

// Around the fields of the same form.
void InputField::FocusBeside(int steps) {
    Object* form = Parent();
    while (!form->touchable && form->Parent()) form = form->Parent();
    std::vector<InputField*> fields = form->All<InputField>();
    std::erase_if(fields, [](const InputField* field) { return !field->IsActive(); });
    const auto count = std::ssize(fields), now = std::ranges::find(fields, this) - fields.begin();
    fields[std::size_t((now + steps + count) % count)]->Focus();
}

void InputField::OnKey(const Key& key) {
    if (!composition.empty()) return;  // the input method has the keys
    blinkFrom = GetClock().Real();
    const bool all = std::exchange(allChosen, false);
    switch (key.code) {
        case Key::Enter: GetStage().SetFocus(nullptr); break;
        case Key::Escape:
            cancelling = true;
            SetText(before);
            GetStage().SetFocus(nullptr);
            break;
        case Key::Tab: FocusBeside(key.shift ? -1 : 1); break;
        case Key::Backspace: all ? Replace(0, text.size(), "") : Replace(Before(text, caret), caret, ""); break;
        case Key::Delete: all ? Replace(0, text.size(), "") : Replace(caret, After(text, caret), ""); break;
        case Key::Left: caret = Before(text, caret); break;
        case Key::Right: caret = After(text, caret); break;
        case Key::Home: caret = 0; break;
        case Key::End: caret = text.size(); break;
        case Key::SelectAll: allChosen = !text.empty(); break;
        case Key::Cut:
            if (all) Replace(0, text.size(), "");
            break;
        default: allChosen = all;
    }
}

}  // namespace engine
