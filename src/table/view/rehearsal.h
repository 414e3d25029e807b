#pragma once

#include "engine/object.h"

namespace table {

// What will be seen soon. Making pictures takes longer than a frame, so that it begins now, with one part each frame.
class Rehearsal : public engine::Object {
public:
    Rehearsal() : Object("rehearsal", engine::Place{}), stage(Add<Object>("stage", engine::Place{})) {
        stage.SetActive(false);
    }
    void Draw(engine::Painter& painter) override {
        const auto& parts = stage.Children();
        if (!parts.empty()) parts[next++ % parts.size()]->Rehearse(painter);
    }

    Object& stage;

private:
    std::size_t next = 0;
};

}  // namespace table
