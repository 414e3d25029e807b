#pragma once

#include "engine/object.h"

namespace table {

class Film;

// Small things that fly apart, gather or rain down, and are gone after a while.
class Particles : public engine::Object {
public:
    enum Way { Apart, Together, Rain };
    struct Look {
        const char* sprite;
        engine::Colour tint;
        Way way = Apart;
        int count = 20;
        engine::Point size{18, 18};  // the longer side of a streak is its width: it points where it flies
        float reach = 240;           // how far they get, or how far they fall
        double delay = 0, seconds = 1;
        bool light = true;
    };
    // The film moves them; without one they take their own time.
    Particles(engine::Place p, const Look& l, Film* film = nullptr);
    void Draw(engine::Painter& painter) override;

private:
    Look look;
    float share = 0;  // of their time
};

}  // namespace table
