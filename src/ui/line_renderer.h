#pragma once
#include <string_view>
#include <vector>

#include "engine/widgets.h"

namespace ui {

// A line from point to point, in units of its own that begin at its pivot.
// The game itself uses none: its charts and figures draw their lines with engine::Painter::Line.
class UILineRenderer : public engine::Object {
public:
    UILineRenderer(std::string_view n, engine::Place p) : Object(n, p) {}
    void Draw(engine::Painter& painter) override { painter.Line(points, 2 * width, color); }

    std::vector<engine::Point> points;
    engine::Colour color = engine::White;
    float width = 10;  // from its middle to either edge
};

}  // namespace ui
