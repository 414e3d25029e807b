#pragma once

#include <cstdint>
#include <span>
#include <string_view>
#include <utility>

namespace engine {

// Seeded dice. Whatever needs dice of its own derives them from one seed, by name and number:
//     Random(seed).Derive("wall", hand)
// so what one rolls never changes what another one gets.
class Random {
public:
    explicit Random(std::uint64_t s) : seed(s), state(s) {}
    static Random FromSystem();

    Random Derive(std::string_view name, std::uint64_t number = 0) const;

    std::uint64_t Next() { return Mix(state += 0x9e3779b97f4a7c15); }
    // At least low, less than high. Without a number between them, low.
    int Range(int low, int high) {
        if (low >= high) return low;
        return int(low + std::int64_t((Next() >> 32) * std::uint64_t(std::int64_t(high) - low) >> 32));
    }
    float Range(float low, float high) { return low + (high - low) * Value(); }
    float Value() { return float(Next() >> 40) / float(1 << 24); }  // 0 <= value < 1

    template <class T>
    void Shuffle(std::span<T> items) {
        for (int left = int(items.size()); left > 1; left--) std::swap(items[left - 1], items[Range(0, left)]);
    }

private:
    static std::uint64_t Mix(std::uint64_t value) {  // SplitMix64
        value = (value ^ value >> 30) * 0xbf58476d1ce4e5b9;
        value = (value ^ value >> 27) * 0x94d049bb133111eb;
        return value ^ value >> 31;
    }

    std::uint64_t seed, state;
};

}  // namespace engine
