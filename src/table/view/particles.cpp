#include "table/view/particles.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/painter.h"

namespace table {

using namespace engine;

void Particles::OnFrame() {
    time += GetClock().RealDelta();
    if (time > look.seconds) Destroy();
}

void Particles::Draw(Painter& painter) {
    if (time < 0) return;
    const Rect all = Bounds();
    for (int i = 0; i < look.count; i++) {
        // Spread by the golden ratio: never in rows, and the same every time.
        const float seed = float(i) * 0.618034f, lane = seed - std::floor(seed), other = float(i * 7 % 11) / 11;
        const float share = float(time / look.seconds);
        Point at;
        float turn, alpha = 1, size = look.size * (0.7f + 0.6f * other);
        if (look.rain) {
            const float t = share * (1.4f + 0.8f * other) - 0.4f * float(i) / float(look.count);
            if (t < 0 || t > 1) continue;
            const float sway = std::sin(t * 7 + float(i));
            at = {all.x + lane * all.width + 26 * sway, all.y - 30 + t * look.reach};
            turn = 40 * sway + float(i * 47 % 90);
            alpha = std::min(1.f, (1 - t) * 5);
        } else {
            const float out = 1 - std::pow(1 - share, 3.f), angle = 2 * std::numbers::pi_v<float> * lane;
            const float far = look.reach * (0.45f + 0.55f * other) * out;
            at = all.Centre() + Point{std::cos(angle) * far, std::sin(angle) * far + 50 * share * share};
            turn = angle * 57.3f + 90 + 120 * share * (other - 0.5f);
            alpha = std::min(1.f, 2.5f * (1 - share));
            size *= 1 - 0.5f * share;
        }
        painter.Save();
        painter.Glide();
        painter.Move(Transform::Of(at, Point{1, 1} * (size / look.size), turn));
        painter.Image(look.sprite, {-look.size / 2, -look.size * look.longer / 2, look.size, look.size * look.longer}, look.tint.Faded(alpha));
        painter.Restore();
    }
}

}  // namespace table
