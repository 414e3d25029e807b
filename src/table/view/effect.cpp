#include "table/view/effect.h"

#include <algorithm>
#include <cmath>

namespace table {

using namespace engine;

namespace {

Point Even(float size) { return {size, size}; }

}  // namespace

Place Centred(Point portrait, Point landscape, Point tall, Point wide) {
    const auto spot = [](Point at, Point size) {
        return Spot{.x = at.x, .y = at.y, .width = size.x, .height = size.y, .anchor = {0, 0}};
    };
    return {spot(portrait, tall), spot(landscape, wide)};
}

Image& Effect::Picture(Place place, std::string_view sprite, Colour tint) {
    auto& image = act->Add<Image>("", place, sprite, tint);
    image.glides = true;  // while it moves; at rest it lies on whole pixels, which are drawn much faster
    image.alpha = 0;
    return image;
}

Image& Effect::Light(Place place, std::string_view sprite, Colour tint) {
    Image& image = Picture(place, sprite, tint);
    image.shines = true;
    return image;
}

void Slam(Film& film, double at, Image& word, float from) {
    constexpr double Fall = 0.13, Settle = 0.2;
    word.alpha = 0;
    word.glides = true;
    film.Move(
        at - Fall, Fall,
        [&word, from](float t) {
            word.alpha = std::min(1.f, 3 * t);
            word.scale = Even(Mix(from, 0.9f, t));
        },
        ease::In);
    film.Move(
        at, Settle,
        [&word](float t) {
            word.scale = Even(1 - 0.1f * (1 - t) * (1 - t) * std::cos(t * 8));
            word.glides = t < 1;
        },
        ease::Linear);
}

void Effect::Sweep(double at, Place place, Colour ink, Fill::From from) {
    constexpr double Stroke = 0.13;
    Image& stroke = Picture(place, "effects/stroke", ink);
    stroke.glides = false;
    stroke.fill = {0, from};
    stroke.alpha = 1;
    film.Move(at - Stroke, Stroke, [&stroke](float t) { stroke.fill.amount = t; }, ease::Linear);
}

void Effect::Pop(double at, Image& image, Point from) {
    constexpr double Way = 0.14;
    film.Move(
        at - Way, Way,
        [&image, from](float t) {
            image.alpha = std::min(1.f, 2 * t);
            image.offset = from * (1 - t);
            image.glides = t != 1;
        },
        ease::Overshoot);
}

void Effect::Flash(double at, Place place, const char* sprite, Colour light, float from, float to, double seconds) {
    Image& image = Light(place, sprite, light);
    film.Move(at, seconds, [&image, from, to](float t) {
        image.alpha = 1 - t;
        image.scale = Even(Mix(from, to, t));
    });
}

void Effect::Shake(double at, float strength) {
    film.Move(
        at, 0.25,
        [shaken = act, strength](float t) {
            shaken->offset =
                t < 1 ? Point{std::sin(t * 31) * strength, std::cos(t * 26) * strength} * ((1 - t) * (1 - t)) : Point{};
        },
        ease::Linear);
}

void Effect::Ends(double at, std::function<void()> finish) {
    constexpr double Fade = 0.16;
    film.At(at, [this, call = std::move(finish)] {
        touchable = false;
        call();
    });
    film.Move(at, Fade, [this](float t) { alpha = 1 - t; });
    film.At(at + Fade, [this] { Destroy(); });
}

}  // namespace table
