#pragma once

#include "engine/boxes.h"

namespace table {

// The wooden rails around the cloth, the floor beyond them, and the seams on the cloth.
class TableEdge : public engine::Object {
public:
    explicit TableEdge(const engine::BoxTable& b) : Object("tableEdge", engine::Place{}), boxes(b) {}
    void Draw(engine::Painter& painter) override;

private:
    const engine::BoxTable& boxes;
};

}  // namespace table
