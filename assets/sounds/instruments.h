#pragma once
#include <algorithm>
#include <cmath>
#include <cstddef>
#include <cstdint>
#include <numbers>
#include <vector>

// What the sounds are played on. Every instrument adds itself to a clip at a time given in seconds.
namespace sound {

inline constexpr int Rate = 44100;
inline constexpr double Turn = 2 * std::numbers::pi;

// One ear each; `round` is for loops: what rings beyond the end goes on at the start.
struct Clip {
    explicit Clip(double seconds, bool round = false)
        : left(std::size_t(seconds * Rate)), right(left.size()), round(round) {}
    std::vector<float> left, right;
    bool round;

    // pan goes from -1, left, to 1, right.
    void Add(std::size_t at, double value, double pan = 0) {
        if (at >= left.size()) {
            if (!round) return;
            at %= left.size();
        }
        left[at] += float(value * (1 - std::max(0.0, pan)));
        right[at] += float(value * (1 + std::min(0.0, pan)));
    }
};

inline std::size_t At(double seconds) { return std::size_t(std::max(0.0, seconds) * Rate); }

// From -1 to 1, the same on every machine.
class Noise {
public:
    explicit Noise(std::uint32_t seed) : state(seed * 2654435761u + 1) {}
    double operator()() {
        state ^= state << 13;
        state ^= state >> 17;
        state ^= state << 5;
        return double(state) / 2147483648.0 - 1;
    }

private:
    std::uint32_t state;
};

// One resonance of a struck body; `ring` is the time in which it dies away (to a thousandth).
inline void Mode(Clip& clip, double at, double hertz, double loud, double ring, double pan = 0) {
    const double fade = std::pow(0.001, 1 / (ring * Rate)), step = Turn * hertz / Rate;
    const std::size_t start = At(at), length = std::size_t(ring * 1.2 * Rate);
    constexpr double attack = 0.0004 * Rate;  // a hard edge would only click
    double level = loud;
    for (std::size_t i = 0; i < length; i++, level *= fade)
        clip.Add(start + i, level * std::min(1.0, double(i) / attack) * std::sin(step * double(i)), pan);
}

// A breath of noise between two pitches, swelling for `rise` and fading for `fall` seconds.
inline void Hiss(Clip& clip, double at, double low, double high, double loud, double rise, double fall,
                 std::uint32_t seed = 1) {
    Noise noise(seed);
    const double a = 1 - std::exp(-Turn * high / Rate), b = 1 - std::exp(-Turn * low / Rate);
    double upper = 0, upper2 = 0, lower = 0;
    const std::size_t start = At(at), length = std::size_t((rise + fall) * Rate);
    for (std::size_t i = 0; i < length; i++) {
        upper += a * (noise() - upper);
        upper2 += a * (upper - upper2);
        lower += b * (upper2 - lower);
        const double t = double(i) / Rate;
        const double level = t < rise ? t / rise : std::pow(1 - (t - rise) / fall, 2);
        clip.Add(start + i, loud * level * (upper2 - lower));
    }
}

// A tile set down: a hard, short knock of its own body, and the table that answers.
inline void Tile(Clip& clip, double at, double loud, double pitch = 1, double table = 1, double pan = 0) {
    Hiss(clip, at, 1500, 7500, 0.5 * loud, 0.0004, 0.005, std::uint32_t(at * 9973 + pitch * 101));
    constexpr struct {
        double hertz, loud, ring;
    } bone[] = {
        {1480, 0.42, 0.045}, {2330, 0.50, 0.036}, {3410, 0.30, 0.026}, {5120, 0.16, 0.016}, {7350, 0.07, 0.010}};
    for (const auto& m : bone) Mode(clip, at, m.hertz * pitch, m.loud * loud, m.ring, pan);
    constexpr struct {
        double hertz, loud, ring;
    } wood[] = {{172, 0.62, 0.11}, {318, 0.42, 0.075}, {655, 0.30, 0.05}};
    for (const auto& m : wood)
        Mode(clip, at + 0.0006, m.hertz * (0.7 + 0.3 * pitch), m.loud * loud * table, m.ring, pan);
}

// A koto string: a loop that its own length tunes, plucked with a pulse of a seventh of it, so that on every pitch its
// root leads.
inline void Koto(Clip& clip, double at, double hertz, double loud, double ring, double pan = 0) {
    const double period = Rate / hertz - 0.5;
    const std::size_t size = std::size_t(period), pulse = size / 7;
    const double rest = period - double(size);
    const double tune = (1 - rest) / (1 + rest);  // an all-pass carries the part of a sample that is left over
    const double middle = double(pulse) / double(size);
    std::vector<double> string(size);
    double smooth = -middle;
    for (std::size_t i = 0; i < size; i++) string[i] = smooth += 0.5 * ((i < pulse ? 1 : 0) - middle - smooth);
    const double keep = std::pow(0.001, 1 / (hertz * ring));
    const std::size_t start = At(at), length = std::size_t(ring * Rate);
    double before = 0, in = 0, out = 0;
    for (std::size_t i = 0, k = 0; i < length; i++, k = k + 1 == size ? 0 : k + 1) {
        const double now = string[k], mixed = keep * 0.5 * (now + before);
        before = now;
        const double tuned = tune * mixed + in - tune * out;
        in = mixed;
        out = tuned;
        string[k] = tuned;
        const double edge = std::min({1.0, double(i) / (0.0018 * Rate), double(length - i) / (0.02 * Rate)});
        clip.Add(start + i, loud * now * edge, pan);
    }
}

// A taiko: the skin's pitch falls after the stroke. Its overtones are all that small speakers give of it, and the
// highest rings like a note: at 71, 79, 94 and 106 hertz it is a D, E, G and A.
inline void Taiko(Clip& clip, double at, double hertz, double loud, double ring) {
    constexpr struct {
        double ratio, loud, ring;
    } skin[] = {{1, 1, 1}, {1.59, 0.8, 0.7}, {2.14, 0.8, 0.6}, {2.92, 0.8, 0.5}, {4.15, 0.8, 0.4}};
    const std::size_t start = At(at), length = std::size_t(ring * Rate);
    double phase = 0;
    for (std::size_t i = 0; i < length; i++) {
        const double t = double(i) / Rate;
        phase += Turn * hertz * (1 + 0.7 * std::exp(-t * 38)) / Rate;
        double level = 0;
        for (const auto& m : skin) level += m.loud * std::pow(0.001, t / (ring * m.ring)) * std::sin(phase * m.ratio);
        clip.Add(start + i, loud * level * std::min({1.0, t / 0.001, (ring - t) / 0.02}));
    }
    Hiss(clip, at, 200, 2400, 0.8 * loud, 0.0008, 0.035, 5);
}

// A bowl or gong: partials that don't fit together and beat slowly.
inline void Bell(Clip& clip, double at, double hertz, double loud, double ring, double pan = 0) {
    constexpr struct {
        double ratio, loud, ring;
    } partials[] = {{1, 0.5, 1},       {1.004, 0.3, 0.9},  {2.02, 0.32, 0.6},
                    {2.94, 0.22, 0.4}, {4.13, 0.12, 0.26}, {5.43, 0.07, 0.16}};
    for (const auto& p : partials) Mode(clip, at, hertz * p.ratio, loud * p.loud, ring * p.ring, pan);
}

// Two strips of hard wood clapped together.
inline void Clapper(Clip& clip, double at, double loud, double pitch = 1) {
    Hiss(clip, at, 900, 7000, 0.8 * loud, 0.0003, 0.006, 9);
    constexpr struct {
        double hertz, loud, ring;
    } wood[] = {{1120, 0.6, 0.13}, {1690, 0.45, 0.09}, {2870, 0.28, 0.05}, {4300, 0.12, 0.03}};
    for (const auto& m : wood) Mode(clip, at, m.hertz * pitch, m.loud * loud, m.ring);
}

// A slow, warm chord tone; each ear hears its own slightly different one.
inline void Pad(Clip& clip, double at, double hertz, double loud, double length) {
    const std::size_t start = At(at), count = std::size_t(length * Rate);
    for (int side = 0; side < 2; side++) {
        const double step = Turn * hertz * (side ? 1.0017 : 0.9985) / Rate;
        for (std::size_t i = 0; i < count; i++) {
            const double t = double(i) / double(count), level = std::pow(std::sin(std::numbers::pi * t), 1.4);
            const double phase = step * double(i);
            clip.Add(start + i,
                     loud * level * (std::sin(phase) + 0.28 * std::sin(2 * phase) + 0.09 * std::sin(3 * phase)),
                     side ? 1 : -1);
        }
    }
}

// A bamboo flute with breath and a late, slow vibrato.
inline void Flute(Clip& clip, double at, double hertz, double loud, double length, double pan = 0) {
    const std::size_t start = At(at), count = std::size_t(length * Rate);
    Noise noise{std::uint32_t(hertz)};
    double phase = 0, breath = 0;
    for (std::size_t i = 0; i < count; i++) {
        const double t = double(i) / Rate, sway = std::clamp((t - 0.35) / 0.5, 0.0, 1.0);
        phase += Turn * hertz * (1 + 0.006 * sway * std::sin(Turn * 4.6 * t) - 0.02 * std::exp(-t * 30)) / Rate;
        breath += 0.25 * (noise() - breath);
        const double level =
            std::min({1.0, t / 0.09, (length - t) / 0.22}) * (1 + 0.12 * sway * std::sin(Turn * 4.6 * t));
        clip.Add(
            start + i,
            loud * level * (std::sin(phase) + 0.16 * std::sin(2 * phase) + 0.06 * std::sin(3 * phase) + 0.10 * breath),
            pan);
    }
}

// Takes the edge off everything above a pitch. A loop passes twice, so that its start follows from its end.
inline void Soften(Clip& clip, double hertz) {
    const double share = 1 - std::exp(-Turn * hertz / Rate);
    for (auto* ear : {&clip.left, &clip.right}) {
        double level = 0;
        if (clip.round)
            for (const float s : *ear) level += share * (double(s) - level);
        for (float& s : *ear) s = float(level += share * (double(s) - level));
    }
}

// The room around it all: combs that thicken into an echo. A loop is played through it twice, so that the echo of its
// end lies under its start.
inline void Room(Clip& clip, double wet, double seconds) {
    for (int side = 0; side < 2; side++) {
        std::vector<float>& dry = side ? clip.right : clip.left;
        std::vector<float> echo(dry.size());
        for (const int delay : {1557, 1617, 1491, 1422}) {
            const std::size_t length = std::size_t(delay + side * 23);
            std::vector<double> line(length);
            const double keep = std::pow(0.001, double(length) / (seconds * Rate));
            double dull = 0;
            std::size_t k = 0;
            for (int pass = clip.round ? 0 : 1; pass < 2; pass++)
                for (std::size_t i = 0; i < dry.size(); i++, k = k + 1 == length ? 0 : k + 1) {
                    const double out = line[k];
                    dull += 0.55 * (out - dull);
                    line[k] = double(dry[i]) + keep * dull;
                    if (pass == 1) echo[i] += float(out * 0.25);
                }
        }
        for (const int delay : {225, 556}) {
            std::vector<float> line(std::size_t(delay + side * 7));
            std::size_t k = 0;
            for (int pass = clip.round ? 0 : 1; pass < 2; pass++) {
                std::vector<float> spread(echo.size());
                for (std::size_t i = 0; i < echo.size(); i++, k = k + 1 == line.size() ? 0 : k + 1) {
                    const float held = line[k];
                    line[k] = echo[i] + held * 0.5f;
                    spread[i] = held - line[k] * 0.5f;
                }
                if (pass == 1) echo = std::move(spread);
            }
        }
        for (std::size_t i = 0; i < dry.size(); i++) dry[i] += float(wet) * echo[i];
    }
}

}  // namespace sound
