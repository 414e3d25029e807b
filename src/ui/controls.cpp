#include "ui/controls.h"

#include <algorithm>
#include <cmath>

#include "engine/animation.h"
#include "engine/stage.h"
#include "ui/dialog.h"
#include "ui/lists.h"
#include "ui/screen.h"
#include "ui/theme.h"

namespace ui {

using namespace engine;

void ClickSound::OnCreated() {
    if (auto* on = GetObject().Get<Button>()) on->clicked.Subscribe(*this, [this] { PlaySe(*this, name); });
}

void BackKey::Press(Stage& stage) {
    const auto all = stage.Scene().All<BackKey>();
    const auto top = std::ranges::find_if(all.rbegin(), all.rend(), &BackKey::IsActive);
    if (top == all.rend() || stage.PointerIsDown()) return;
    // Like a finger: whatever covers the button keeps the key from it, too.
    Object& button = (*top)->GetObject();
    const Point at = button.CanvasCentre();
    stage.PointerDown(at);
    const auto& under = stage.GetPointer().under;
    under.empty() || under.front() != &button ? stage.PointerCancel() : stage.PointerUp(at);
}

Button& AddButton(Object& parent, std::string_view name, Place place, std::string_view label,
                  const ButtonStyle& style) {
    Button& button = parent.Add<Button>(name, place, style, label);
    button.Attach<ClickSound>();
    return button;
}

Button& AddSignButton(Object& parent, std::string_view name, Place place, std::string_view sign) {
    Button& button = AddButton(parent, name, place, "", theme::signButton);
    button.Add<Image>("sign", Both({.width = 20, .height = 20}), "signs/" + std::string(sign), theme::ivory);
    return button;
}

Paragraph::Paragraph(std::string_view n, std::string_view t, const TextStyle& s)
    : Text(n, Both({.stretch = {1, 0}}), t, s) {
    style.down = Align::Start;
}

void Paragraph::Fit() {
    const float height = MeasureText(text, style, Size().x).y;
    place.portrait.height = place.landscape.height = height;
}

// --- Switch ---

Switch::Switch(std::string_view n, Place p) : Toggle(n, p, {}, {}) {}

void Switch::OnFrame() {
    const float to = on ? 1 : 0, step = GetClock().RealDelta() / theme::quick;
    knob += std::clamp(to - knob, -step, step);
}

void Switch::Draw(Painter& painter) {
    const Rect r = Bounds();
    const float t = ease::InOut(knob), size = r.height - 6, fade = interactable ? 1 : 0.45f;
    BoxStyle track = theme::switchOff;
    track.top = Mix(theme::switchOff.top, theme::switchOn.top, t).Faded(fade);
    track.bottom = Mix(theme::switchOff.bottom, theme::switchOn.bottom, t).Faded(fade);
    track.radius = r.height / 2;
    painter.Box(r, track);
    BoxStyle button = theme::switchKnob;
    button.radius = size / 2;
    button.top = button.top.Faded(fade), button.bottom = button.bottom.Faded(fade);
    painter.Box({Mix(r.x + 3, r.Right() - 3 - size, t), r.y + 3, size, size}, button);
}

// --- Choices ---

static float WidthOfValue(const std::string& value) { return std::max(54.f, MeasureText(value, theme::onTab).x + 28); }

float ChoiceBar::WidthFor(const std::vector<std::string>& values) {
    float width = 0;
    for (const std::string& value : values) width += WidthOfValue(value);
    return width;
}

ChoiceBar::ChoiceBar(std::string_view n, Place p, const std::vector<std::string>& labels, Look look) : Object(n, p) {
    Object* row = this;
    if (look == Values) row = &Add<Panel>("tray", Place{}, theme::tray);
    row->Attach<ToggleGroup>().chosen.Subscribe(*this, [this](Toggle& toggle) {
        const int index = int(std::ranges::find(choices, &toggle) - choices.begin());
        if (index == chosen) return;
        chosen = index;
        changed.Send(chosen);
    });
    const float all = look == Values ? WidthFor(labels) : float(labels.size()), inset = look == Tabs ? 0 : 3;
    float from = 0;
    for (std::size_t i = 0; i < labels.size(); i++) {
        const float share = (look == Values ? WidthOfValue(labels[i]) : 1) / all;
        const Spot spot{
            .width = -2 * inset, .height = -2 * inset, .anchor = {from + share / 2, 0.5f}, .stretch = {share, 1}};
        from += share;
        const bool words = look != Pictures;
        auto& choice = row->Add<Toggle>(labels[i], Both(spot), look == Tabs ? theme::tab : theme::choice,
                                        look == Tabs ? theme::tabOn : theme::choiceOn, words ? labels[i] : "");
        choice.leastTouch.x = 0;  // its neighbours are close
        choice.Attach<ClickSound>();
        if (look == Tabs)
            choice.Add<Panel>("mark", Both(Spot::At({0.5f, 1}, 0, 0, -24, 3, {1, 0})),
                              BoxStyle::Plain(theme::gold, 1.5f));
        if (look == Pictures) choice.Add<Image>("picture", Both(Spot::Full(4)), labels[i]);
        choices.push_back(&choice);
    }
}

void ChoiceBar::Choose(int index) {
    if (index < 0 || index >= int(choices.size())) return;
    Toggle* wanted = choices[std::size_t(index)];
    for (Toggle* choice : choices)
        if (choice != wanted) choice->on = false;
    wanted->on = true;
}

// --- Setting row ---

SettingRow::SettingRow(std::string_view n, std::string_view text, Place p) : Button(n, p, theme::rowButton) {
    Attach<ClickSound>();
    Add<Text>("label", Place{}, text, theme::body.Left().Shrinking());
    LeaveRoom(0);
}

void SettingRow::SetNote(std::string_view text) {
    if (!Find("note")) Add<Text>("note", Place{}, "", theme::small.Left().Shrinking());
    Need<Text>("note").text = text;
    LeaveRoom(end);
}

Image& SettingRow::AddPicture(std::string_view sprite, Colour tint) {
    Image& picture = Add<Image>("picture", Both(Spot::At({0, 0.5f}, theme::wide, 0, 26, 34)), sprite, tint);
    begin = 26 + 12;
    LeaveRoom(end);
    return picture;
}

Object& SettingRow::Slot() {
    if (Object* slot = Find("slot")) return *slot;
    return Add<Object>("slot", Both(Spot::At({1, 0.5f}, -12, 0, 0, 0, {0.5f, 1})));
}

Switch& SettingRow::AddSwitch(bool on) {
    Switch& toggle = Slot().Add<Switch>("switch", Both(Spot::At({1, 0.5f}, 0, 0, 50, 28)));
    toggle.on = on;
    toggle.touchable = false;  // the row turns it
    LeaveRoom(50);
    return toggle;
}

void SettingRow::Clicked() {
    if (auto* toggle = Find<Switch>("switch")) toggle->on = !toggle->on;
}

void SettingRow::SetValue(std::string_view text) {
    constexpr float Most = 190, Sign = 22;
    auto* value = Find<Text>("value");
    if (!value) {
        value = &Slot().Add<Text>("value", Place{}, "", theme::strong.In(theme::gold).Right().Shrinking());
        Slot().Add<Image>("more", Both(Spot::At({1, 0.5f}, 0, 0, 14, 14)), "signs/next", theme::soft);
    }
    value->text = text;
    const float width = std::min(Most, MeasureText(text, value->style).x + 2);
    value->place = Both(Spot::At({1, 0.5f}, -Sign, 0, width, 0, {0, 1}));
    LeaveRoom(width + Sign);
}

ChoiceBar& SettingRow::AddChoices(const std::vector<std::string>& values, int now) {
    const float width = ChoiceBar::WidthFor(values);
    ChoiceBar& bar =
        Slot().Add<ChoiceBar>("choices", Both(Spot::At({1, 0.5f}, 0, 0, width, 40)), values, ChoiceBar::Values);
    bar.Choose(now);
    touchable = false;
    LeaveRoom(width);
    return bar;
}

// The label has the rest of the row, and shares its height with a note.
void SettingRow::LeaveRoom(float width) {
    end = width;
    Object* note = Find("note");
    const auto place = [this](float y, float height) {
        return Both(Spot::At({0, 0.5f}, theme::wide + begin, y, -theme::wide - begin - end - 24, height, {1, 0}));
    };
    Need("label").place = note ? place(-9, 24) : place(0, 44);
    if (note) note->place = place(12, 18);
}

void SettingRow::SetChangeable(bool can) {
    interactable = can;
    if (Object* more = Find("more")) more->SetActive(can);
    if (auto* toggle = Find<Switch>("switch")) toggle->interactable = can;
    if (Object* choices = Find("choices")) choices->inert = !can;
}

// --- Lists to choose from ---

namespace {

constexpr float entryHeight = 46, entryGap = 4;

// The words on the left, and room for a sign on the right.
void AddEntryText(Object& to) {
    to.Add<Text>("text", Both(Spot::At({0, 0.5f}, 14, 0, -52, 0, {1, 1})), "", theme::body.Left().Shrinking());
}

struct Entry : Toggle {
    Entry() : Toggle("entry", Place{}, theme::entry, theme::entryOn) {
        AddEntryText(*this);
        Add<Image>("mark", Both(Spot::At({1, 0.5f}, -14, 0, 18, 18)), "signs/check", theme::gold);
        Attach<ClickSound>();
    }
    int index = 0;
};

class Entries : public ItemControllerLimited {
public:
    Entries(std::vector<std::string> t, int n, std::function<void(int)> c)
        : ItemControllerLimited(entryHeight, entryGap), texts(std::move(t)), now(n), choose(std::move(c)) {}

protected:
    void OnCreated() override {
        SetMax(int(texts.size()));
        auto& view = *GetObject().Get<ScrollView>();
        view.ScrollTo({0, (float(now) + 0.5f) * (entryHeight + entryGap) - view.Size().y / 2});
    }
    Object& MakeRow(Object& content) override {
        Entry& row = content.Add<Entry>();
        row.clicked.Subscribe(*this, [this, &row] {
            now = row.index;
            Refresh();
            choose(now);
        });
        return row;
    }
    void OnUpdateItem(int index, Object& object) override {
        auto& row = static_cast<Entry&>(object);
        row.index = index;
        row.Need<Text>("text").text = texts[std::size_t(index)];
        row.on = index == now;
    }

private:
    std::vector<std::string> texts;
    int now;
    std::function<void(int)> choose;
};

}  // namespace

Dialog& ChooseFromList(Actor& owner, std::string_view title, const std::vector<std::string>& entries, int now,
                       std::function<void(int)> choose) {
    const float all = float(entries.size()) * (entryHeight + entryGap) - entryGap;
    Dialog& dialog =
        owner.GetStage().Scene().Add<Dialog>(title, Point{330, std::min(all, 596.f)}, Point{380, std::min(all, 296.f)});
    auto& view = dialog.Content().Add<ScrollArea>("list");
    view.Attach<Entries>(entries, now, [&dialog, who = Weak<Actor>(owner), call = std::move(choose)](int index) {
        dialog.Close();
        if (who && call) call(index);
    });
    dialog.AddButton("閉じる", theme::button).Attach<BackKey>();
    return dialog;
}

Dropdown::Dropdown(std::string_view n, Place p, std::vector<std::string> entries, int now)
    : Button(n, p, theme::dropdown), options(std::move(entries)), value(now) {
    Attach<ClickSound>();
    AddEntryText(*this);
    Add<Image>("sign", Both(Spot::At({1, 0.5f}, -12, 0, 14, 14)), "signs/down", theme::soft);
}

void Dropdown::OnCreated() {
    value.Subscribe(*this, [this](int index) {
        if (index >= 0 && index < int(options.size())) Need<Text>("text").text = options[std::size_t(index)];
    });
    clicked.Subscribe(*this, [this] { list ? Close() : Open(); });
}

void Dropdown::OnHidden() {
    Close();
    Button::OnHidden();
}

// Below the button if there is room, else above it. A touch anywhere else closes it.
void Dropdown::Open() {
    Object& scene = GetStage().Scene();
    const Rect r = Bounds();
    const Point from = ToCanvas()(r.Corner()), to = ToCanvas()({r.Right(), r.Bottom()});
    const float below = GetStage().CanvasSize().y - to.y - theme::gap, above = from.y - theme::gap;
    const float all = float(options.size()) * (entryHeight + entryGap) + entryGap;
    const bool down = below >= std::min(all, above);
    const float height = std::min(all, down ? below : above);

    auto& cover = scene.Add<Button>("dropdownCover", Place{}, theme::Flat(theme::bare, theme::bare, theme::body));
    list = &cover;
    cover.clicked.Subscribe(*this, [this] { Close(); });
    auto& frame = cover.Add<Panel>("frame",
                                   Both({.x = from.x,
                                         .y = down ? to.y + 3 : from.y - 3,
                                         .width = to.x - from.x,
                                         .height = height,
                                         .anchor = {0, 0},
                                         .pivot = {0, down ? 0.f : 1.f}}),
                                   theme::menu);
    frame.touchable = true;
    auto& view = frame.Add<ScrollArea>("list", Both(Spot::Full(entryGap)));
    view.Attach<Entries>(options, value, [this](int index) {
        value = index;
        Close();
    });
    GetStage().layoutChanged.Subscribe(cover, [this] { Close(); });
    GetStage().unheardKey.Subscribe(cover, [this](Key key) {
        if (key.code == Key::Escape) Close();
    });
}

void Dropdown::Close() {
    if (list) list->Destroy();
}

EmptyState::EmptyState(std::string_view sign, std::string_view text) : Object("empty") {
    Add<Image>("sign", Both({.y = -34, .width = 54, .height = 54}), "signs/" + std::string(sign),
               theme::faint.Faded(0.7f));
    Add<Text>("text", Both({.y = 8, .width = -2 * theme::margin, .height = 80, .pivot = {0.5f, 0}, .stretch = {1, 0}}),
              text, theme::body.In(theme::soft).With(&TextStyle::down, Align::Start));
}

}  // namespace ui
