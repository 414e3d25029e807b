#include "engine/random.h"

#include <random>

namespace engine {

Random Random::FromSystem() {
    std::random_device device;
    return Random(std::uint64_t(device()) << 32 | device());
}

Random Random::Derive(std::string_view name, std::uint64_t number) const {
    std::uint64_t hash = 0xcbf29ce484222325;
    for (const char c : name) hash = (hash ^ std::uint8_t(c)) * 0x100000001b3;
    return Random(Mix(Mix(seed ^ hash) + number));
}

}  // namespace engine
