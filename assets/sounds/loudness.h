#pragma once
#include <algorithm>
#include <cmath>
#include <cstddef>
#include <vector>

#include "instruments.h"

namespace sound {

// Two poles and two zeros.
struct Filter {
    double b0, b1, b2, a1, a2, x1 = 0, x2 = 0, y1 = 0, y2 = 0;
    double operator()(double x) {
        const double y = b0 * x + b1 * x1 + b2 * x2 - a1 * y1 - a2 * y2;
        x2 = x1;
        x1 = x;
        y2 = y1;
        y1 = y;
        return y;
    }
};

inline Filter HighPass(double hertz, double quality) {
    const double turn = Turn * hertz / Rate, narrow = std::sin(turn) / (2 * quality), all = 1 + narrow;
    const double pass = (1 + std::cos(turn)) / 2 / all;
    return {pass, -2 * pass, pass, -2 * std::cos(turn) / all, (1 - narrow) / all};
}

enum class Heard { OnAnything, OnLaptop };  // small speakers give nothing of the low tones

// Of the loudest tenth of a second, in decibels, with low and high tones weighted as the ear does. A knock and a chord
// with equal peaks are far from equally loud; with equal loudness they belong together.
inline double Loudness(const Clip& clip, Heard heard = Heard::OnAnything) {
    std::vector<double> power(clip.left.size() + 1);  // summed up from the start
    for (const auto* ear : {&clip.left, &clip.right}) {
        std::vector<Filter> filters{{1.530841, -2.650979, 1.169079, -1.663655, 0.712595},
                                    {1, -2, 1, -1.989170, 0.989199}};
        if (heard == Heard::OnLaptop)
            for (const double quality : {0.5412, 1.3066}) filters.push_back(HighPass(250, quality));
        double sum = 0;
        for (std::size_t i = 0; i < ear->size(); i++) {
            double value = double((*ear)[i]);
            for (Filter& filter : filters) value = filter(value);
            power[i + 1] += sum += value * value;
        }
    }
    const std::size_t tenth = Rate / 10;
    double most = 1e-12;
    for (std::size_t end = 1; end < power.size(); end++)
        most = std::max(most, power[end] - power[end - std::min(end, tenth)]);
    return 10 * std::log10(most / double(tenth)) - 0.691;
}

}  // namespace sound
