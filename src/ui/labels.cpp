#include "ui/labels.h"

#include <algorithm>

#include "ui/main_manager.h"
#include "ui/theme.h"

namespace ui {

using namespace engine;

void AddHeading(Object& parent, std::string_view text, std::string_view note) {
    Row& line = parent.Add<Row>(WholeLine(), StackStyle(theme::roomy, Padding::Even(theme::tight)));
    line.Add<Text>(theme::strong.In(theme::gold).Left(), text);
    if (!note.empty()) line.Add<Text>(Grow(), theme::small.Left(), note);
}

void AddDivider(Object& column) { column.Add<Panel>(WholeLine().Height(theme::hair), BoxStyle::Plain(theme::line)); }

Text& AddValueRow(Object& parent, std::string_view label, std::string_view value) {
    Row& row = parent.Add<Row>(theme::listRow);
    row.Add<Text>(Grow(), theme::body.Left(), label);
    return row.Add<Text>(theme::strong.Right().OneLine(), value);
}

std::string TimeLeftText(double seconds) { return "あと" + MainManager::GetRestTimeString(float(seconds)); }

Badge::Badge(std::string_view words, Colour colour)
    : Row({0, Padding::Sides(theme::gap, theme::hair), BoxStyle::Plain(colour, theme::corner)}, Align::Centre),
      text(Add<Text>(theme::small.Bold().OneLine(), words)) {
    const bool light = 0.3f * colour.r + 0.6f * colour.g + 0.1f * colour.b > 0.55f;
    text.style.colour = light ? theme::ink : theme::ivory;
    SetSizing(Aligned(Align::Centre));
}

Object& AddAttentionMark(Object& on) {
    return on.Add<Panel>(Floating(), "attention", Both({.x = -5, .y = 5, .width = 14, .height = 14, .anchor = {1, 0}}),
                         theme::attention);
}

Extent Gauge::Measure(float) const {
    const float height = label.empty() ? theme::gap : theme::wide;
    return {{120, height}, {40, height}};
}

void Gauge::Draw(Painter& painter) {
    const Rect all = Bounds();
    painter.Box(all, theme::gaugeTrack);
    if (amount > 0)
        painter.Box({all.x, all.y, std::max(all.height, all.width * std::min(amount, 1.f)), all.height},
                    theme::gaugeFilled);
    painter.Text(label, all.Grown(theme::hair), theme::onGauge);
}

EmptyState::EmptyState(std::string_view sign, std::string_view text)
    : Column({theme::wide, Padding::Even(theme::margin)}, Align::Centre) {
    name = "empty";
    SetSizing(Grow());
    Add<Image>(Square(54), "signs/" + std::string(sign), theme::faint.Faded(0.7f));
    Add<Text>(theme::body.In(theme::soft), text);
}

}  // namespace ui
