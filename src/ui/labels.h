#pragma once
#include <string_view>

#include "engine/widgets.h"

// The small parts that tell something, so that all screens tell it alike.
namespace ui {

// Above what belongs together; in a grid it has its line to itself.
void AddHeading(engine::Object& parent, std::string_view text, std::string_view note = "");
void AddDivider(engine::Object& column);

// A label on the left and its value on the right. Returns the value.
engine::Text& AddValueRow(engine::Object& parent, std::string_view label, std::string_view value = "");

std::string TimeLeftText(double seconds);  // "あと3日", or "あと01:02:05" within the last day

// A word or two on a patch of colour, such as "NEW".
class Badge : public engine::Row {
public:
    Badge(std::string_view words, engine::Colour colour);
    Badge(const Badge&) = delete;
    engine::Text& text;
};

// A red dot on the upper right corner: there is something new behind this.
engine::Object& AddAttentionMark(engine::Object& on);

// A bar that is filled from 0 to 1, with words on it if wanted.
class Gauge : public engine::Object {
public:
    explicit Gauge(float filled = 0) : amount(filled) {}
    void Draw(engine::Painter& painter) override;
    float amount;
    std::string label;

protected:
    engine::Extent Measure(float width) const override;
};

// What stands where a list has nothing to show yet.
class EmptyState : public engine::Column {
public:
    EmptyState(std::string_view sign, std::string_view text);
};

}  // namespace ui
