#pragma once

#include <vector>

#include "engine/object.h"
#include "engine/signal.h"

namespace guide {

// Dims the table but for some areas, and keeps every touch from it but those on the targets, at which it points.
class Spotlight : public engine::Object {
public:
    Spotlight() : Object("spotlight") { touchable = true; }
    void Draw(engine::Painter& painter) override;
    bool Hit(engine::Point local) const override;

    bool dims = false;
    std::vector<engine::Rect> lit, targets;   // on the canvas
    std::vector<engine::Rect> Taken() const;  // by both, with their frames and the pointer

    engine::Subject<> tapped;

protected:
    void OnFrame() override;
    void OnClick(const engine::Pointer&) override { tapped.Send(); }

private:
    std::vector<engine::Rect> Holes() const;
    float darkness = 0;
};

}  // namespace guide
