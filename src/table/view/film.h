#pragma once

#include <functional>
#include <vector>

#include "engine/animation.h"
#include "engine/object.h"
#include "ui/sound_manager.h"

namespace table {

// What moves together on one object, each part at its own time. A touch can hurry it, and it can be jumped to its end:
// every call in it is made exactly once, in order, whatever happens. Only when its scene goes, it ends without a word.
class Film : public engine::Component {
public:
    // Sets what is seen, from 0 to 1. Before its time comes, the object is as its maker left it.
    void Move(double from, double seconds, std::function<void(float)> pose, float (*easing)(float) = engine::ease::Out);
    void At(double moment, std::function<void()> call);
    void Sound(double moment, ui::Sound::Name name);  // not heard if the film is jumped over it
    // It stands still at that moment for as long as `held` says so.
    void Hold(double moment, std::function<bool()> held) {
        holdAt = moment;
        holds = std::move(held);
    }
    double Length() const { return length; }
    void Skip() { Show(length); }

    double speed = 1;
    bool realTime = false;

protected:
    void OnFrame() override;
    void OnHidden() override;  // nothing moves in the dark, but whoever waits must go on

private:
    struct Part {
        double from, seconds;
        std::function<void(float)> pose;  // or
        std::function<void()> call;
        float (*easing)(float);
    };
    void Show(double moment);
    std::vector<Part> parts;  // those still to come, by the time at which they begin
    std::function<bool()> holds;
    double time = 0, length = 0, holdAt = 0;
    bool over = false;
};

}  // namespace table
