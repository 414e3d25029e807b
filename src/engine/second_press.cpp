#include "engine/second_press.h"

#include "engine/stage.h"
#include "engine/widgets.h"

namespace engine {

bool SecondPress::Strays(Stage& stage, Point at) {
    constexpr double DoubleClick = 0.25, Slow = 0.35, Rest = 0.9;  // seconds
    constexpr float Slip = 15;                                     // a finger returns less exactly than a mouse
    const double now = stage.clock.Uptime();
    const bool again = now < released + Rest && (at - place).Length() < Slip;
    if (!again) *this = {};
    place = at;
    stage.LayOut();
    Object* target = stage.TouchableAt(at);
    // Whoever goes on by buttons of one name, from result to result or from pass to pass, may do it quickly.
    const auto* aimedAt = dynamic_cast<const Button*>(target);
    const bool another = aimedAt && button && aimedAt->name != button && !lost;
    const bool early = now < counted + (another ? Slow : DoubleClick);
    if (again && pressed != target && (early || (another && aimedAt->guarded))) {
        if (now >= counted + DoubleClick) {
            lost = true;
            counted = now;
        }
        return true;
    }
    pressed = target;
    if (aimedAt) button = aimedAt->name;
    return false;
}

void SecondPress::Released(const Stage& stage) {
    released = stage.clock.Uptime();
    if (!stage.PointerIsDown() || !pressed) return;
    counted = released;
    if (stage.GetPointer().dragged) *this = {};  // something else may lie there now
}

}  // namespace engine
