#include "engine/version.h"

#include <algorithm>
#include <charconv>
#include <optional>

namespace engine {
namespace {

std::optional<int> TakePart(std::string_view& rest) {
    const std::string_view part = rest.substr(0, rest.find('.'));
    rest.remove_prefix(std::min(part.size() + 1, rest.size()));
    int number = 0;
    const auto [end, error] = std::from_chars(part.data(), part.data() + part.size(), number);
    if (error != std::errc() || end != part.data() + part.size()) return {};
    return number;
}

}  // namespace

int CompareVersion(std::string_view target, std::string_view compare) {
    if (target.empty() || compare.empty()) return int(!target.empty()) - int(!compare.empty());
    const auto parts = [](std::string_view text) { return std::ranges::count(text, '.') + 1; };
    const auto targetParts = parts(target), compareParts = parts(compare);
    for (auto shared = std::min(targetParts, compareParts); shared > 0; shared--) {
        const auto a = TakePart(target), b = TakePart(compare);
        if (!a || !b) return -2;
        if (*a != *b) return *a > *b ? 1 : -1;
    }
    return targetParts == compareParts ? 0 : targetParts > compareParts ? 1 : -1;
}

}  // namespace engine
