#include "table/seat/ai_parameters.h"

#include <charconv>
#include <optional>
#include <vector>

namespace table {

namespace {

std::vector<std::string_view> Split(std::string_view text, char separator) {
    std::vector<std::string_view> parts;
    for (;;) {
        const std::size_t end = text.find(separator);
        parts.push_back(text.substr(0, end));
        if (end == std::string_view::npos) return parts;
        text.remove_prefix(end + 1);
    }
}

std::optional<int> ParseInt(std::string_view text) {
    int value = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    if (error != std::errc{} || end != text.data() + text.size()) return std::nullopt;
    return value;
}

}  // namespace

std::unique_ptr<AIParameters> AIParameterTable::GetAIParaMeters(int level) const {
    const auto make = [](AIParameters parameters) { return std::make_unique<AIParameters>(std::move(parameters)); };
    const auto range = [this, level](bool tuned, AIDahaiValue fixed) {
        return tuned ? AIDahaiValues[std::size_t(level)] : fixed;
    };
    switch (level) {
        case 0: {
            const auto [best, bad] = range(UseExMode, {2, 3});
            return make({.name = "CPU Lv1", .id = 0, .dahaiBestValue = best, .dahaiBadValue = bad,
                         .kikenHaiSearch = KikenHaiSearch::Random, .simulationMax = 500});
        }
        case 1: {
            const auto [best, bad] = range(AIUsuallyChenged, {0, 2});
            return make({.name = "CPU Lv2", .id = 1, .dahaiBestValue = best, .dahaiBadValue = bad,
                         .kikenHaiSearch = KikenHaiSearch::EverySecondTile, .simulationMax = 1500});
        }
        case 2: {
            const auto [best, bad] = range(UseExMode, {0, 0});
            return make({.name = "CPU Lv3", .id = 2, .dahaiBestValue = best, .dahaiBadValue = bad,
                         .kikenHaiSearch = KikenHaiSearch::AllTiles, .simulationMax = UseExMode ? 1000 : 2500,
                         .exMode = UseExMode});
        }
        default: return nullptr;
    }
}

void AIParameterTable::SetAIDahaiValue(std::string_view data) {
    const std::vector<std::string_view> levels = Split(data, '|');
    if (levels.size() != AIDahaiValues.size()) return;
    for (std::size_t i = 0; i < levels.size(); ++i) {
        const std::vector<std::string_view> fields = Split(levels[i], ',');
        if (fields.size() != 2) continue;
        const std::optional<int> best = ParseInt(fields[0]);
        const std::optional<int> bad = ParseInt(fields[1]);
        if (!best || !bad) return;
        AIDahaiValues[i] = {*best, *bad};
    }
}

float GetScoreSituation(const AIParameters* parameters, rules::Fan fan, int rank, int rankUpNeedPoint) {
    if (parameters && !parameters->exMode) return 0;
    if (rank >= 1 && rankUpNeedPoint >= 0) return fan == rules::Fan::Ton ? 0.05f : 0.5f;
    return 0.5f;
}

}  // namespace table
