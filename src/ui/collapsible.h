#pragma once
#include <string_view>

#include "engine/widgets.h"

namespace ui {

// A row that shows or hides what stands below it. It begins closed.
class Collapsible : public engine::Column {
public:
    Collapsible(std::string_view title, const engine::ButtonStyle& look);
    Collapsible(const Collapsible&) = delete;

    engine::Column& Body() { return *body; }
    void Open(bool open);
    bool IsOpen() const { return body->IsSwitchedOn(); }

private:
    engine::Routine Reveal();
    engine::Button* head;
    engine::Image* arrow;
    engine::Column* body;
};

}  // namespace ui
