#pragma once

#include "engine/object.h"

namespace table {

// Small things that fly apart or rain down, and are gone after a while.
class Particles : public engine::Object {
public:
    struct Look {
        const char* sprite;
        engine::Colour tint;
        int count = 20;
        float size = 18;
        float reach = 240;    // how far they get, or how far they fall
        double delay = 0, seconds = 1;
        bool rain = false;    // from above, all over the place; else from the middle
        float longer = 1;     // height for a width of 1
    };
    Particles(engine::Place p, const Look& l) : Object("particles", p), look(l), time(-l.delay) { inert = true; }
    void Draw(engine::Painter& painter) override;

protected:
    void OnFrame() override;

private:
    Look look;
    double time;
};

}  // namespace table
