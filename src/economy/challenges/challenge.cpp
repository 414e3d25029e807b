#include "economy/challenges/challenge.h"

#include <fmt/core.h>

#include "data/reading.h"
#include "engine/log.h"

namespace economy {
namespace {

// By kind, from 1.
constexpr std::string_view DailyChallengeTitle[] = {
    "#回対局をする",
    "#回1位をとる",
    "#回2位以上をとる",
    "#回アガる",
    "#回ロンでアガる",
    "#回ツモでアガる",
    "#枚以上ドラを持ってアガる",
    "#枚以上赤ドラを持ってアガる",
    "#回連続で1位をとる",
    "#回リーチをかけてアガる",
    "鳴いて#回アガる",
    "#回満貫以上でアガる",
    "#回跳満以上でアガる",
    "放銃しないで誰かが3倍満でアガる",
    "放銃しないで誰かが役満でアガる",
    "#回単騎待ちでアガる",
    "#回辺張待ちでアガる",
    "#回嵌張待ちでアガる",
    "#回双碰待ちでアガる",
    "#回両面待ちでアガる",
    "放銃せずに対局を終える",
    "#回親でアガる",
    "#回子でアガる",
    "#点以上で終局",
    "#回暗刻(暗槓)を含んでアガる",
    "#回リーチする",
    "#回カンをする",
    "#回連続で2位以上をとる",
    "#回単騎待ち又は双碰待ちでアガる",
    "#回辺張待ち又は嵌張待ちでアガる",
};
static_assert(std::size(DailyChallengeTitle) == std::size_t(data::DailyChallengeType::HoraPenchanOrKanchanCount));

DailyChallengeFrontData ReadRecord(std::string_view text) {
    const std::vector<std::string_view> parts = data::Split(text, "%", 3);
    if (parts.size() != 3) {
        engine::LogInfo("A damaged record of a challenge is skipped");
        return {};
    }
    const auto number = [&parts](std::size_t at) { return data::ReadInt(parts[at]).value_or(0); };
    return {number(0), number(1), number(2)};
}

}  // namespace

std::vector<DailyChallengeFrontData> ReadFrontData(std::string_view text) {
    std::vector<DailyChallengeFrontData> records;
    if (text.empty()) return records;
    data::Pieces pieces(text, "$");
    while (const auto piece = pieces.Next()) records.push_back(ReadRecord(*piece));
    return records;
}

std::string ToText(const std::vector<DailyChallengeFrontData>& records) {
    return data::Join(records, "$", [](const DailyChallengeFrontData& record) {
        return fmt::format("{}%{}%{}", record.id, record.progress, record.playCount);
    });
}

int Challenge::ProgressMax() const {
    using enum data::DailyChallengeType;
    const bool isThreshold =
        challengeType == DoraCount || challengeType == AkaDoraCount || challengeType == UpperPointShukyoku;
    return isThreshold ? 1 : number;
}

std::string Challenge::GetTitle() const {
    const std::size_t index = std::size_t(challengeType) - 1;
    if (index >= std::size(DailyChallengeTitle)) return "";
    return data::Replace(DailyChallengeTitle[index], "#", std::to_string(number));
}

}  // namespace economy
