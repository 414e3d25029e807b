#include "records/ranking_type.h"

#include <iterator>

#include "data/number_text.h"

namespace records {

namespace {

struct Kind {
    const char* name;
    const char* unit = "回";
    bool hasDecimals = false;
};

constexpr Kind kinds[] = {
    {"プレイ回数"},     {"トップ回数"},           {"トップ率", "％", true}, {"連対率", "％", true}, {"連勝数"},
    {"平均得点", "点"}, {"平均順位", "位", true}, {"平均和了点", "点"},     {"満貫回数"},           {"跳満回数"},
    {"倍満回数"},       {"三倍満回数"},           {"数え役満回数"},         {"役満回数"},           {"総合得点", "点"},
};
static_assert(std::size(kinds) == std::size_t(RankingType::Max));

Kind KindOf(RankingType type) { return std::size_t(type) < std::size(kinds) ? kinds[std::size_t(type)] : Kind{""}; }

}  // namespace

const char* GetName(RankingType type) { return KindOf(type).name; }

std::string GetText(RankingType type, float point) {
    const Kind kind = KindOf(type);
    return (kind.hasDecimals ? data::TwoDecimals(point) : data::Floored(point)) + GetSizeText(kind.unit);
}

std::string GetSizeText(std::string_view unit) { return "<size=18>" + std::string(unit) + "</size>"; }

}  // namespace records
