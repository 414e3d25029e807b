#include "engine/widgets.h"

#include <algorithm>

#include "engine/stage.h"
#include "engine/unicode.h"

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

void Image::Draw(Painter& painter) {
    if (glides) painter.Glide();
    if (shines) painter.Shine();
    if (edge > 0)
        painter.NinePatch(sprite, Bounds(), edge, tint);
    else
        painter.Image(sprite, Bounds(), tint, fill);
}

// --- Button, toggle ---

Button::Button(std::string_view n, Place p, const ButtonStyle& s, std::string_view text)
    : Object(n, p), label(text), style(s) {
    touchable = true;
}

void Button::Draw(Painter& painter) {
    const ButtonStyle& look = Look();
    if (isHeld) painter.Move({1, 0, 0, 1, 0, look.sink});  // the children sink, too
    painter.Box(Bounds(), !interactable ? look.disabled : isHeld ? look.pressed : look.normal);
    painter.Text(label, Bounds(), interactable ? look.label : look.disabledLabel);
}

bool Button::Hit(Point local) const {
    const Rect r = Bounds();
    const Point more{std::max(0.f, leastTouch.x - r.width) / 2, std::max(0.f, leastTouch.y - r.height) / 2};
    return Rect{r.x - more.x, r.y - more.y, r.width + 2 * more.x, r.height + 2 * more.y}.Contains(local);
}

void Button::Hold(bool value) {
    if (isHeld == value || (value && !interactable)) return;
    isHeld = value;
    held.Send(value);
}

void Button::OnClick(const Pointer&) {
    if (!interactable) return;
    Clicked();
    clicked.Send();
}

void Toggle::OnCreated() {
    on.Subscribe(*this, [this](bool isOn) {
        if (Object* mark = Find("mark")) mark->SetActive(isOn);
        ToggleGroup* group = Parent() ? Parent()->Get<ToggleGroup>() : nullptr;
        if (!group || !isOn) return;
        group->SwitchOffOthers(*this);
        group->chosen.Send(*this);
    });
}

void Toggle::Clicked() {
    const ToggleGroup* group = Parent() ? Parent()->Get<ToggleGroup>() : nullptr;
    if (!on || !group || group->allowNone) on = !on;
}

Toggle* ToggleGroup::Chosen() {
    for (const auto& child : GetObject().Children())
        if (auto* toggle = dynamic_cast<Toggle*>(child.get()); toggle && toggle->on) return toggle;
    return nullptr;
}

void ToggleGroup::SwitchOffOthers(Toggle& but) {
    for (const auto& child : GetObject().Children())
        if (auto* toggle = dynamic_cast<Toggle*>(child.get()); toggle && toggle != &but) toggle->on = false;
}

// --- Slider ---

Slider::Slider(std::string_view n, Place p, const SliderStyle& s, float from, float to, float stepSize)
    : Object(n, p), value(from), style(s), low(from), high(to), step(stepSize) {
    touchable = true;
}

void Slider::Draw(Painter& painter) {
    const Rect r = Bounds();
    const float share = high > low ? std::clamp((value - low) / (high - low), 0.f, 1.f) : 0, middle = r.Centre().y;
    const Rect track{r.x, middle - style.thickness / 2, r.width, style.thickness};
    painter.Box(track, style.track);
    if (share > 0)
        painter.Box({track.x, track.y, std::max(style.thickness, track.width * share), track.height}, style.filled);
    const float knob = style.knobSize;
    painter.Box({r.x + (r.width - knob) * share, middle - knob / 2, knob, knob}, style.knob);
}

void Slider::Follow(const Pointer& pointer) {
    const Rect r = Bounds();
    const float x = ToCanvas().Inverse()(pointer.position).x, room = std::max(1.f, r.width - style.knobSize);
    float now = Mix(low, high, std::clamp((x - r.x - style.knobSize / 2) / room, 0.f, 1.f));
    if (step > 0) now = std::min(high, low + std::round((now - low) / step) * step);
    value = now;
}

// --- Input field ---

InputField::InputField(std::string_view n, Place p, const InputStyle& s, std::string_view hintText)
    : Object(n, p), hint(hintText), style(s) {
    touchable = true;
}

TextStyle InputField::OneLine() const {
    TextStyle one = style.text;
    one.plain = true;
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
    std::vector<InputField*> fields = Parent()->All<InputField>();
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

// --- Scroll view ---

namespace {
class ScrollContent final : public Object {
public:
    ScrollContent() : Object("content", Both({.anchor = {0, 0}, .pivot = {0, 0}})) {}
};
}  // namespace

ScrollView::ScrollView(std::string_view n, Place p, bool acrossToo, bool downToo)
    : Object(n, p), across(acrossToo), down(downToo) {
    touchable = clips = true;
}

Object& ScrollView::Content() {
    if (Object* content = Find<ScrollContent>("content")) return *content;
    return Add<ScrollContent>();
}

Point ScrollView::Most() const {
    const Object* content = Find<ScrollContent>("content");
    const Point size = Size(), all = content ? content->Size() : Point{};
    return {across ? std::max(0.f, all.x - size.x) : 0, down ? std::max(0.f, all.y - size.y) : 0};
}

void ScrollView::MoveTo(Point to) {
    if (to == position) return;
    position = to;
    Content().offset = to * -1;
}

void ScrollView::ScrollTo(Point to) {
    const Point most = Most();
    Stop();
    MoveTo({std::clamp(to.x, 0.f, most.x), std::clamp(to.y, 0.f, most.y)});
}

Point ScrollView::Normalised() const {
    const Point most = Most();
    return {most.x > 0 ? position.x / most.x : 0, most.y > 0 ? 1 - position.y / most.y : 1};
}

void ScrollView::ScrollToNormalised(Point to) { ScrollTo(Point{to.x, 1 - to.y} * Most()); }

// A drag in a direction that this view does not scroll is left to the views around it.
bool ScrollView::OnDragBegin(const Pointer& pointer) {
    const Point way = pointer.position - pointer.start;
    const bool mine = across && down ? true : std::abs(way.x) > std::abs(way.y) ? across : down;
    if (!mine) return false;
    dragged = true;
    dragFrom = position + pointer.position;
    Stop();
    return true;
}

void ScrollView::OnDrag(const Pointer& pointer) {
    const Point wanted = dragFrom - pointer.position, most = Most(), size = Size();
    // Beyond its ends the content follows less and less.
    const auto bound = [this](float to, float end, float room) {
        const float inside = std::clamp(to, 0.f, end), over = to - inside;
        if (!elastic || over == 0 || room <= 0) return inside;
        return inside + std::copysign((1 - 1 / (std::abs(over) * 0.55f / room + 1)) * room, over);
    };
    MoveTo(
        {across ? bound(wanted.x, most.x, size.x) : position.x, down ? bound(wanted.y, most.y, size.y) : position.y});
}

void ScrollView::OnDragEnd(const Pointer&) { dragged = false; }

bool ScrollView::OnWheel(const Pointer&, Point steps) {
    constexpr float StepLength = 60;
    const Point most = Most(), way = across && !down && steps.x == 0 ? Point{steps.y, 0} : steps;
    const Point target = position + glide - way * StepLength;
    const Point rest = Point{std::clamp(target.x, 0.f, most.x), std::clamp(target.y, 0.f, most.y)} - position;
    if (rest == glide && rest == Point{}) return false;  // at its end: the view around it may go on
    velocity = {};
    glide = rest;
    return true;
}

void ScrollView::OnLateFrame() {
    const float seconds = GetClock().RealDelta();
    if (seconds <= 0) return;
    if (dragged) {
        // What the finger did lately, so that a rest before letting go stops the content.
        velocity = Mix(velocity, (position - lastPosition) * (1 / seconds), std::min(1.f, seconds * 10));
        lastPosition = position;
        return;
    }
    const Point most = Most();
    Point to = position;
    if (glide != Point{}) {
        const Point part = glide.Length() < 0.5f ? glide : glide * (1 - std::exp(-18 * seconds));
        glide = glide - part;
        to += part;
    }
    const auto coast = [&](float at, float end, float& speed) {
        const float inside = std::clamp(at, 0.f, end);
        if (at != inside) {  // pulled back to its end
            speed = 0;
            return std::abs(at - inside) < 0.3f || !elastic ? inside : Mix(at, inside, 1 - std::exp(-14 * seconds));
        }
        speed *= std::exp(-2 * seconds);
        if (std::abs(speed) < 4) speed = 0;
        return at + speed * seconds;
    };
    to = {coast(to.x, most.x, velocity.x), coast(to.y, most.y, velocity.y)};
    MoveTo(to);
    lastPosition = position;
}

}  // namespace engine
