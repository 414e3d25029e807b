#include "table/view/particles.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/painter.h"
#include "table/view/film.h"

namespace table {

using namespace engine;

Particles::Particles(Place p, const Look& l, Film* film) : Object("particles", p), look(l) {
    inert = true;
    if (!film) {
        film = &Attach<Film>();
        film->realTime = true;
    }
    film->Move(look.delay, look.seconds, [this](float t) { share = t; }, ease::Linear);
}

void Particles::Draw(Painter& painter) {
    if (share <= 0 || share >= 1) return;
    constexpr float FullTurn = 360, ToRadians = std::numbers::pi_v<float> / 180;
    const Rect all = Bounds();
    painter.Glide();
    if (look.light) painter.Shine();
    for (int i = 0; i < look.count; i++) {
        // Spread by the golden ratio: never in rows, and the same every time.
        const float lane = std::fmod(float(i) * 0.618034f, 1.f), other = float(i * 7 % 11) / 11;
        Point at, size = look.size * (0.6f + 0.7f * other);
        float turn, alpha;
        if (look.way == Rain) {
            const float t = share * (1.4f + 0.8f * other) - 0.4f * float(i) / float(look.count);
            if (t < 0 || t > 1) continue;
            const float sway = std::sin(t * 7 + float(i));
            at = {all.x + lane * all.width + 26 * sway, all.y - 30 + t * look.reach};
            turn = 40 * sway + float(i * 47 % 90);
            alpha = std::min({1.f, t * 25, (1 - t) * 5});
        } else {
            turn = lane * FullTurn;
            const float speed = look.way == Apart ? std::pow(1 - share, 2.f) : share * share;
            const float far = look.way == Apart ? 1 - (1 - share) * speed : 1 - share * speed;
            at = all.Centre() + Point{std::cos(turn * ToRadians), std::sin(turn * ToRadians)} *
                                    (look.reach * (0.4f + 0.6f * other) * far);
            if (look.way == Apart) at.y += 60 * share * share;
            size.x *= 0.25f + 0.75f * speed;
            alpha = look.way == Apart ? std::min(1.f, 2.5f * (1 - share)) : std::min(1.f, 3 * share);
        }
        painter.Save();
        painter.Move(Transform::Of(at, size * Point{1 / look.size.x, 1 / look.size.y}, turn));
        painter.Image(look.sprite, {-look.size.x / 2, -look.size.y / 2, look.size.x, look.size.y},
                      look.tint.Faded(alpha));
        painter.Restore();
    }
}

}  // namespace table
