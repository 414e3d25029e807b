#include "engine/random.h"

#include <random>

namespace engine {
namespace {

std::uint64_t Mix(std::uint64_t value) {  // SplitMix64
    value = (value ^ value >> 30) * 0xbf58476d1ce4e5b9;
    value = (value ^ value >> 27) * 0x94d049bb133111eb;
    return value ^ value >> 31;
}

}  // namespace

Random Random::FromSystem() {
    std::random_device device;
    return Random(std::uint64_t(device()) << 32 | device());
}

Random Random::Derive(std::string_view name, std::uint64_t number) const {
    std::uint64_t hash = 0xcbf29ce484222325;
    for (const char c : name) hash = (hash ^ std::uint8_t(c)) * 0x100000001b3;
    return Random(Mix(Mix(seed ^ hash) + number));
}

std::uint64_t Random::Next() { return Mix(state += 0x9e3779b97f4a7c15); }

}  // namespace engine
