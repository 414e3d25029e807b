#include "table/view/film.h"

#include <algorithm>
#include <utility>

namespace table {

void Film::Move(double from, double seconds, std::function<void(float)> pose, float (*easing)(float)) {
    if (from <= time) pose(easing(0));  // it may be seen before the film's first frame
    const auto later = std::ranges::upper_bound(parts, from, {}, &Part::from);
    parts.insert(later, {from, seconds, std::move(pose), {}, easing});
    length = std::max(length, from + seconds);
}

void Film::At(double moment, std::function<void()> call) {
    const auto later = std::ranges::upper_bound(parts, moment, {}, &Part::from);
    parts.insert(later, {moment, 0, {}, std::move(call), nullptr});
    length = std::max(length, moment);
}

void Film::Sound(double moment, ui::Sound::Name name) {
    constexpr double LongestStep = 0.2;
    At(moment, [this, moment, name] {
        if (time <= moment + LongestStep) ui::PlaySe(*this, name);
    });
}

void Film::OnFrame() {
    if (over) return;
    const double next = time + speed * (realTime ? GetClock().RealDelta() : GetClock().GameDelta());
    Show(holds && next > holdAt && holds() ? holdAt : next);
}

void Film::OnHidden() {
    if (!GetObject().IsDestroyed()) Skip();
}

void Film::Show(double moment) {
    time = moment;
    // A call may do anything, also add parts or destroy the film.
    for (std::size_t i = 0; i < parts.size() && parts[i].from <= time;) {
        if (parts[i].call) {
            const auto call = std::exchange(parts[i].call, nullptr);
            parts.erase(parts.begin() + std::ptrdiff_t(i));
            call();
            if (IsDestroyed()) return;
            i = 0;
            continue;
        }
        const double part = parts[i].seconds > 0 ? std::min(1.0, (time - parts[i].from) / parts[i].seconds) : 1;
        if (parts[i].pose) parts[i].pose(parts[i].easing(float(part)));
        if (part < 1)
            i++;
        else
            parts.erase(parts.begin() + std::ptrdiff_t(i));
    }
    over = parts.empty();
}

}  // namespace table
