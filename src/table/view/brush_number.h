#pragma once

#include "engine/object.h"

namespace table {

// Points, written with a brush.
class BrushNumber : public engine::Object {
public:
    BrushNumber(std::string_view n, engine::Place p, int v) : Object(n, p), value(v) {}
    void Draw(engine::Painter& painter) override;

    int value;
};

}  // namespace table
